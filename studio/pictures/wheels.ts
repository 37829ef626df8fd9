/*
 * Draws wheels of six and eight equal coloured fields as SVG, keyed by file name; both take their
 * colours from the front of one shared list.
 */
import { blue, cream, pink, teal, violet, yellow } from './colours'
import { polar } from './shapes'
import { svg } from './svg'

/** The fields of a wheel, the first around the top. */
const colours = [yellow, pink, blue, teal, violet, cream, yellow, blue]
const SIDE = 600
const MIDDLE = SIDE / 2

const field = (count: number) => (colour: string, at: number) => {
  // Half a field's angle in degrees: with 6 fields it is 30, so the first runs from −120 to −60,
  // centred on −90.
  const half = 180 / count
  const [from, to] = [-1, 1].map((side) => polar(MIDDLE, MIDDLE, MIDDLE, at * 2 * half - 90 + side * half))
  return `<path fill="${colour}" d="M${MIDDLE} ${MIDDLE}L${from!.join(' ')}A${MIDDLE} ${MIDDLE} 0 0 1 ${to!.join(' ')}z"/>`
}

export const wheelFiles = () =>
  Object.fromEntries(
    [6, 8].map((count) => [`wheel-${count}.svg`, svg(SIDE, SIDE, () => colours.slice(0, count).map(field(count)).join(''))]),
  )

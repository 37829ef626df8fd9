/*
 * Makes one badge for each level of several ladders, as a pill with a sign and a number. The
 * ladder table gives the number of steps, the sign and a colour rule; badge sets the pill's width
 * and places the digits, which are stroked paths, so the files need no font.
 */
import { objects, type ObjectName } from './art'
import { ink, pink, yellow } from './colours'
import { faceless, line, type Palette } from './drawing'
import { box } from './shapes'
import { svg } from './svg'

/** Digits in the round line of the name Quelmora, 10 wide and 16 high. */
const digits = [
  'M5 0Q10 0 10 8T5 16 0 8 5 0z',
  'M2 3L5.5 0v16',
  'M.5 4Q.5 0 5 0t4.5 4.3Q9.5 7 6 10L.5 16H10',
  'M.5 2Q2 0 5 0q4.5 0 4.5 3.8T5 7.5q5 0 5 4.2T5 16q-3.5 0-5-2.2',
  'M7.5 16V0L0 11.5h10.5',
  'M9 0H1.8L1 7q2-1 4-1 5 0 5 5t-5 5q-3 0-5-2',
  'M8 0Q0 4 0 11q0 5 5 5t5-5-5-5-5 5',
  'M0 0h10L4 16',
  'M5 7.5q-4.2 0-4.2-3.8T5 0t4.2 3.7T5 7.5q-5 0-5 4.2T5 16t5-4.3T5 7.5z',
  'M2 16q8-4 8-11 0-5-5-5T0 5t5 5 5-5',
]

/**
 * Digits advance by 14 units, 10 for the glyph and 4 for the gap. A character that is no digit
 * gives an empty path but still takes its place.
 */
const number = (value: number, x: number, y: number, palette: Palette) =>
  [...String(value)]
    .map((digit, i) => `<g transform="translate(${x + i * 14} ${y})">${palette.shape(line(ink, 3.6, digits[Number(digit)] ?? ''))}</g>`)
    .join('')

interface Ladder {
  /**
   * The highest level, as levels count from 1. Keep it below 100, because the wider pill has room
   * for two digits.
   */
  steps: number
  object: ObjectName
  /**
   * Receives the level itself, not an index, hence the level - 1 in the lookup for exp.
   */
  colour: (level: number) => string
}

const byPlaying = [
  '#6ff0c6',
  '#6ff0c6',
  '#eef2ff',
  '#f6e620',
  '#ff9a4d',
  '#ffb27a',
  '#c6cddf',
  '#ffd84a',
  '#93a5ff',
  '#5fd898',
  '#ff9a9a',
  '#ffb84d',
  '#ff8466',
  '#c794ff',
  '#a3ceff',
  '#7fe9ff',
  '#ff84d6',
  '#ffd25e',
]

/** Wealth, charm and experience: three ladders, told apart by colour and sign. */
const ladders: Record<string, Ladder> = {
  exp: { steps: 18, object: 'helmet', colour: (level) => byPlaying[level - 1] ?? yellow },
  charm: { steps: 18, object: 'heart', colour: (level) => (level > 9 ? '#ff84d6' : pink) },
  noble: { steps: 10, object: 'crown', colour: (level) => (level > 5 ? '#ffb84d' : yellow) },
}

/** A small pill: the ladder's sign, and the level. */
const badge = ({ object, colour }: Ladder, level: number) => {
  // Both widths leave 13 units after the number: 39 + 10 = 49 of 62 for one digit, 39 + 14 + 10 =
  // 63 of 76 for two.
  const width = level > 9 ? 76 : 62
  return svg(
    width,
    36,
    (palette) =>
      `<path fill="${palette.paint(colour(level), width / 2)}" d="${box(0, 0, width, 36, 18)}"/>` +
      palette.place(faceless(objects[object]), 21, 18, 0.26) +
      number(level, 39, 10, palette),
  )
}

export const levels = () =>
  Object.fromEntries(
    Object.entries(ladders).flatMap(([name, ladder]) =>
      Array.from({ length: ladder.steps }, (_, i) => [`${name}-${i + 1}.svg`, badge(ladder, i + 1)]),
    ),
  )

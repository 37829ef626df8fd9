import { cream, ink, unlit, white } from './colours'
import { disc } from './shapes'

/**
 * One flat shape of a drawing. Bodies make the silhouette and have soft corners, marks lie on them,
 * the face comes last and keeps its colours on the unlit side. `line` is the width of a line that isn't filled.
 */
export interface Shape {
  part: 'body' | 'mark' | 'face'
  colour: string
  d: string
  line?: number
}

/** An object on a canvas of 120 × 120, lit from the left: everything right of the middle is in shade. */
export type Drawing = Shape[]

export const body = (colour: string, ...d: string[]): Shape => ({ part: 'body', colour, d: d.join('') })
export const mark = (colour: string, ...d: string[]): Shape => ({ part: 'mark', colour, d: d.join('') })
export const line = (colour: string, width: number, ...d: string[]): Shape => ({ part: 'mark', colour, d: d.join(''), line: width })

const feature = (colour: string, d: string, width?: number): Shape => ({ part: 'face', colour, d, ...(width && { line: width }) })

export const eye = (x: number, y: number, r = 6, colour = ink): Drawing => [
  feature(colour, disc(x, y, r)),
  feature(colour === ink ? white : ink, disc(x + r * 0.3, y - r * 0.35, r * 0.32)),
]

export const wink = (x: number, y: number, r = 6, colour = ink): Drawing => [
  feature(colour, `M${x - r} ${y + r * 0.4}q${r} ${-r * 1.6} ${2 * r} 0`, r * 0.72),
]

export const smile = (x: number, y: number, width = 12, colour = ink): Drawing => [
  feature(colour, `M${x - width / 2} ${y}q${width / 2} ${width * 0.42} ${width} 0`, 3.8),
]

/** Everybody here has two sides: one eye open, one eye closed. `gap` is from the middle to an eye. */
export const face = (x: number, y: number, gap = 12, r = 6, colour = ink): Drawing => [
  ...eye(x - gap, y, r, colour),
  ...wink(x + gap, y, r, colour),
]

export const recolour = (drawing: Drawing, change: (colour: string) => string): Drawing =>
  drawing.map((shape) => ({ ...shape, colour: change(shape.colour) }))

/** What is left of a drawing that is too small for a face. Bright eyes stay: creatures of the dark are nothing without them. */
export const faceless = (drawing: Drawing) => drawing.filter(({ part, colour }) => part !== 'face' || colour === cream)

const softness = 4

/** Writes drawings as markup, and remembers the half-lit colours that they share. */
export class Palette {
  private paints = new Map<string, string>()

  constructor(private prefix = '') {}

  /** A colour that turns darker at the middle line. */
  paint(colour: string, middle = 60) {
    if (colour === ink || colour.length > 7) return colour
    const key = `${colour} ${middle}`
    const id = this.paints.get(key) ?? this.prefix + String.fromCharCode(97 + this.paints.size)
    this.paints.set(key, id)
    return `url(#${id})`
  }

  shape = ({ part, colour, d, line }: Shape) => {
    const paint = part === 'face' ? colour : this.paint(colour)
    if (line) return `<path fill="none" stroke="${paint}" stroke-width="${line}" d="${d}"/>`
    return part === 'body'
      ? `<path fill="${paint}" stroke="${paint}" stroke-width="${softness}" d="${d}"/>`
      : `<path fill="${paint}" d="${d}"/>`
  }

  draw = (drawing: Drawing) => drawing.map(this.shape).join('')

  /** The drawing with its middle at (x, y): its light and shade come along. */
  place = (drawing: Drawing, x: number, y: number, scale: number, turned = 0) =>
    `<g transform="translate(${x - 60 * scale} ${y - 60 * scale}) scale(${scale})${turned ? ` rotate(${turned} 60 60)` : ''}">${this.draw(drawing)}</g>`

  get defs() {
    const gradients = [...this.paints].map(([key, id]) => {
      const [colour, middle] = key.split(' ') as [string, string]
      return (
        `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" x2="${2 * Number(middle)}">` +
        `<stop offset=".5" stop-color="${colour}"/><stop offset=".5" stop-color="${unlit(colour)}"/></linearGradient>`
      )
    })
    return gradients.length ? `<defs>${gradients.join('')}</defs>` : ''
  }
}

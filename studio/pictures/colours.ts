/** The colours that drawings are baked with; the first four are the constants of the app's theme. */
export const cream = '#fff3e0'
export const ink = '#12162b'
export const lamp = '#ff8f3f'
export const white = '#ffffff'

export const blue = '#6aa6ff'
export const teal = '#37d0b6'
export const pink = '#ff8fb4'
export const red = '#ff4f70'
export const violet = '#b198ff'
export const yellow = '#ffd25e'
export const green = '#8fe36b'
export const slate = '#3b4779'
/** Dark, but still seen on a dark page. */
export const night = '#465291'
export const dusk = '#e0bd8e'

/** Ink shares of `--shade`: what the unlit half of a picture loses. */
const shade = 0.16

const channels = (colour: string) => [1, 3, 5].map((i) => parseInt(colour.slice(i, i + 2), 16))
const hex = (rgb: number[]) => '#' + rgb.map((v) => Math.round(v).toString(16).padStart(2, '0')).join('')

export const mix = (a: string, b: string, share: number) => {
  const other = channels(b)
  return hex(channels(a).map((v, i) => v + (other[i]! - v) * share))
}

/** The moon stays warm on its dark side. */
export const moon = '#ffe0b0'

export const unlit = (colour: string) => (colour === moon ? '#f0bd85' : mix(colour, ink, shade))

/** The same picture before it is earned: as light, without colour. */
export const grey = (colour: string) => {
  const [r, g, b] = channels(colour) as [number, number, number]
  const light = 0.3 * r + 0.59 * g + 0.11 * b
  return mix(hex([light, light, light]), '#5a6486', 0.35)
}

/*
 * Renders a list of pairs, a drawing and a ground colour, into small square PNG files. Each pair
 * becomes an SVG of 120 units, which sharp rasterises and reduces to a palette of 64 colours.
 */
import sharp from 'sharp'
import { cast, type CastName } from './art'
import { blue, green, mix, pink, red, slate, teal, violet, white, yellow } from './colours'
import { box } from './shapes'
import { svg } from './svg'

/** The signs of families, which the app shows with round corners: told apart by colour and silhouette, however small. */
const logos: [CastName, string][] = [
  ['lantern', slate],
  ['raven', teal],
  ['cup', violet],
  ['heart', blue],
  ['rocket', green],
  ['wizard-hat', pink],
  ['sofa', yellow],
  ['bat', '#8fd3ff'],
  ['candle', violet],
  ['panda', green],
  ['tiger', blue],
  ['piglet', teal],
  ['pumpkin', slate],
  ['cherry', '#8fd3ff'],
  ['moon', slate],
  ['crown', red],
  ['cards', teal],
  ['sword', yellow],
  ['shield', pink],
  ['cauldron', yellow],
  ['beer', violet],
  ['book', red],
  ['rose-boat', '#8fd3ff'],
  ['snow-castle', violet],
  ['console', teal],
]

/**
 * Pixels per side. At 72 dpi one SVG unit is one pixel, so 240 pixels from 120 units need a
 * density of 144; the drawing is then rendered sharp instead of being enlarged.
 */
const size = 240

const png = ([name, colour]: (typeof logos)[number]) =>
  sharp(
    Buffer.from(
      svg(
        120,
        120,
        (p) => `<path fill="${p.paint(mix(colour, white, 0.12))}" d="${box(0, 0, 120, 120)}"/>${p.place(cast[name], 60, 60, 0.82)}`,
      ),
    ),
    { density: (72 * size) / 120 },
  )
    .resize(size, size)
    .png({ palette: true, colours: 64, effort: 10 })
    .toBuffer()

/**
 * The file name is the place in the list plus one: lantern is 1.png, console 25.png. Add new signs
 * at the end, because an insertion renumbers all that follow.
 */
export const familyLogos = async () =>
  Object.fromEntries(await Promise.all(logos.map(async (logo, at) => [`${at + 1}.png`, await png(logo)] as const)))

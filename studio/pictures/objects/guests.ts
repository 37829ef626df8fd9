/*
 * Holds characters and objects as layered drawings on the 120-unit grid. A drawing is a flat list
 * of parts painted in order, so ears and limbs come first, the head covers their roots, and the
 * features from face, eye, wink and smile are spread in on top. Some entries are built from
 * others: the snow castle recolours a gift and adds snow, and the flower letter puts blossoms on
 * the plain letter, so a change to those sources shows here too.
 */
import { blue, cream, dusk, green, ink, lamp, night, pink, red, teal, violet, white, yellow } from '../colours'
import { body, eye, face, line, mark, recolour, smile, wink, type Drawing } from '../drawing'
import { box, disc, heart, polar, scallops, star } from '../shapes'
import { gifts } from './gifts'
import { things } from './things'

/**
 * Five discs 72 degrees apart, the first turned to the top by the -90. Here r is the distance of
 * the petals' centres from the middle, and size is the radius of one petal.
 */
const petals = (x: number, y: number, r: number, size: number) =>
  Array.from({ length: 5 }, (_, i) => disc(...polar(x, y, r, i * 72 - 90), size)).join('')
/**
 * Here r is roughly the reach of the whole flower: the petals end at 0.6 r + 0.42 r. With r = 15
 * their centres lie 9 units out with a radius of 6.3, so neighbours, about 10.6 apart, overlap and
 * leave no gaps. The cherry's large bloom calls petals directly, because its middle has to be wide
 * enough for a face.
 */
const blossom = (x: number, y: number, r: number): Drawing => [
  body('#ffc3d6', petals(x, y, r * 0.6, r * 0.42)),
  mark(yellow, disc(x, y, r * 0.34)),
]

/**
 * Maps the castle's colours to cold ones. The lookup goes by exact colour value, and a colour
 * without an entry stays as it is, so a new shade in the castle needs its own line here to turn to
 * ice.
 */
const ice: Record<string, string> = { [cream]: '#dff1ff', [red]: blue, [lamp]: '#8fc8ff' }

/** Those who come in with a card or across the screen, and who live on the signs of families. */
export const guests = {
  panda: [
    body(night, disc(27, 30, 16), disc(93, 30, 16)),
    body(white, 'M60 18q44 0 44 44 0 42-44 42T16 62q0-44 44-44z'),
    mark(night, 'M40 44q14 2 13 16-2 14-15 13-13-3-11-15 3-12 13-14zM80 44q-14 2-13 16 2 14 15 13 13-3 11-15-3-12-13-14z'),
    ...eye(41, 59, 7, cream),
    ...wink(79, 59, 7, cream),
    mark(night, disc(60, 75, 6, 4.5)),
    ...smile(60, 82, 14),
  ],
  tiger: [
    body(lamp, disc(28, 32, 16), disc(92, 32, 16)),
    mark(cream, disc(28, 32, 8), disc(92, 32, 8)),
    body(lamp, 'M60 16q46 0 46 46 0 42-46 42T14 62q0-46 46-46z'),
    mark(ink, 'M54 15h12l-6 20zM36 19l10-2-1 17zM84 19l-10-2 1 17zM14 58l19 5-18 6zM106 58l-19 5 18 6z'),
    mark(cream, disc(60, 82, 24, 17)),
    ...face(60, 56, 20, 7.5),
    mark(red, disc(60, 74, 7, 5)),
    ...smile(60, 84, 16),
  ],
  piglet: [
    body(white, 'M26 64Q4 66 2 40q8 6 13 3Q4 34 9 18q16 6 27 28zM94 64q22 2 24-24-8 6-13 3 11-9 6-25-16 6-27 28z'),
    body(pink, 'M34 36L30 14q14 0 24 14zM86 36l4-22q-14 0-24 14z'),
    body(pink, 'M60 24q36 0 36 38 0 38-36 38T24 62q0-38 36-38z'),
    mark('#ffc3d6', disc(60, 72, 18, 13)),
    mark(ink, disc(53, 72, 3.4, 5), disc(67, 72, 3.4, 5)),
    ...face(60, 52, 17, 6.5),
    ...smile(60, 88, 12),
  ],
  pumpkin: [
    line(green, 8, 'M60 28q0-14 14-16'),
    body(lamp, disc(34, 62, 26, 32), disc(86, 62, 26, 32)),
    body('#ffa55f', disc(60, 62, 24, 35)),
    line(dusk, 5, disc(30, 100, 12), disc(90, 100, 12)),
    mark(dusk, disc(30, 100, 4), disc(90, 100, 4)),
    ...face(60, 56, 15, 7),
    ...smile(60, 74, 18),
  ],
  'rose-boat': [
    line(dusk, 5, 'M60 20v52'),
    body(cream, 'M66 20q30 12 30 42H66z'),
    mark(red, heart(80, 46, 8)),
    body(red, disc(26, 62, 13), disc(46, 56, 13), disc(40, 70, 12)),
    line('#ffb0c0', 4, 'M21 61q6-6 11 0M41 55q6-6 11 0M35 70q5-5 10 0'),
    body(violet, 'M8 70h104q-6 38-38 38H44Q14 108 8 70z'),
    ...face(60, 86, 15, 6),
    ...smile(60, 96, 10),
  ],
  'snow-castle': [
    ...recolour(gifts.castle, (colour) => ice[colour] ?? colour),
    mark(white, scallops(14, 50, 28, 3, 3), scallops(80, 50, 28, 3, 3), scallops(44, 24, 32, 3, 3)),
  ],
  cherry: [
    line('#c98a6b', 7, 'M8 104Q44 96 62 70M40 92q24 8 44 4'),
    ...blossom(92, 92, 15),
    ...blossom(20, 82, 13),
    body(pink, petals(62, 46, 23, 17)),
    body(yellow, disc(62, 46, 17)),
    ...face(62, 44, 7, 4.2),
    ...smile(62, 52, 7),
  ],
  'flower-letter': [...things.letter, ...blossom(94, 34, 18), ...blossom(24, 92, 13)],
  signal: [
    line(teal, 6, 'M20 34q-16 26 0 52M100 34q16 26 0 52'),
    body(red, heart(60, 60, 36)),
    line(white, 6, 'M30 60h14l7-14 13 28 8-14h18'),
  ],
  console: [
    body(violet, 'M32 36h56q22 0 26 34 2 24-10 24-10 0-20-18H36q-10 18-20 18-12 0-10-24 4-34 26-34z'),
    mark(cream, box(26, 52, 20, 7, 2), box(32.5, 45.5, 7, 20, 2)),
    mark(lamp, disc(82, 48, 5), disc(92, 58, 5)),
    ...face(61, 52, 8, 4.6),
    ...smile(61, 62, 8),
    body(yellow, star(60, 20, 11, 5, 0.5)),
  ],
} satisfies Record<string, Drawing>

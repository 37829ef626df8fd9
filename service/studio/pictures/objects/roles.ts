/*
 * Builds the drawings that stand for roles, keyed by the object's name, when the module loads.
 * Each is a list of shapes from back to front: large bodies, then details, with eyes and mouths
 * after the shape they lie on. Features on ink get cream as an extra last argument, as in `hood`
 * and `helmet`, and `mask` uses both ways because one half is cream and the other ink. The gifts
 * build their own crown from the one here by swapping every cream shape for yellow, so a new shape
 * or another colour in `crown` shows up there too.
 */
import { cream, dusk, green, ink, lamp, pink, red, slate, violet, white, yellow } from '../colours'
import { body, eye, face, line, mark, smile, wink, type Drawing } from '../drawing'
import { box, disc, flame, heart, star } from '../shapes'

/**
 * Draws the imp with ears in the given colour; head, eyes and mouth stay the same, which lets
 * `imp` and `imp-pale` share one drawing. The ears mirror each other about x = 60: one starts at
 * 32 and the other at 88, with tips at 20 and 100. They come before the ink head, which covers
 * their lower ends. The mouth is written out as a shape of its own because it is a filled outline
 * with teeth: its upper edge dips from 77 to 84 at x = 69 and x = 51. This constant must stay
 * above `roleObjects`, which calls it while loading.
 */
const imp = (ears: string): Drawing => [
  body(ears, 'M32 50Q14 38 20 12q16 8 24 20zM88 50q18-12 12-38-16 8-24 20z'),
  body(ink, 'M60 28q36 0 36 36t-36 38-36-38 36-36z'),
  ...face(60, 60, 15, 8.5, cream),
  { part: 'face', colour: cream, d: 'M40 77q20 18 40 0h-7l-4 7-4-6H55l-4 6-4-7z' },
]

/** What the people of the town are known by: one object tells the role. */
export const roleObjects = {
  'crystal-ball': [
    body(lamp, 'M40 82h40q8 4 8 16H32q0-12 8-16z'),
    mark(ink, 'M37 88h46l2 5H35z'),
    body(cream, disc(60, 50, 32)),
    mark(violet, 'M26 56q17-10 34 0t34 0a34 34 0 0 1-68 0z'),
    mark(lamp, star(60, 28, 9)),
    line(white, 4.5, 'M34 42q4-10 12-14'),
    ...face(60, 54, 13, 6.5),
    ...smile(60, 69),
  ],
  shirt: [
    body(cream, 'M42 24q18 14 36 0l24 16-10 22-12-5v35q0 6-6 6H46q-6 0-6-6V57l-12 5-10-22z'),
    mark(lamp, 'M38 76h44v10H38z'),
    line(dusk, 3.5, 'M43 25q17 18 34 0'),
    ...face(60, 54, 10, 5.5),
    ...smile(60, 65, 10),
  ],
  book: [
    body(cream, box(30, 22, 62, 78, 9)),
    mark(white, 'M40 82h54v11H40a5.5 5.5 0 0 1 0-11z'),
    body(lamp, 'M70 18h12v30l-6-6-6 6z'),
    ...face(60, 55, 12, 6),
    ...smile(60, 67, 10),
  ],
  magnifier: [
    body(lamp, 'M70 74l8-8 24 22q5 5 0 10t-10 0z'),
    body(cream, disc(52, 50, 33)),
    mark(white, disc(52, 50, 23)),
    ...eye(52, 50, 12),
    line(lamp, 4.5, 'M40 34q12-8 24 0'),
  ],
  'chef-hat': [
    body(white, 'M38 64h44v26q0 8-8 8H46q-8 0-8-8z'),
    body(cream, 'M36 72Q18 66 22 48t23-13q4-15 17-13 12 1 15 13 17-4 20 11 3 20-13 26z'),
    line(dusk, 4, 'M50 50v12M70 50v12'),
    ...face(60, 82, 10, 5.5),
  ],
  heart: [body(cream, heart(60, 58, 42)), ...face(60, 54, 15, 7), ...smile(60, 70, 16, lamp)],
  coffin: [
    body(cream, 'M45 16h30l17 25-13 63H41L28 41z'),
    line(lamp, 5.5, 'M60 74v20M52 81h16'),
    ...face(60, 46, 12, 6),
    ...smile(60, 59, 10),
  ],
  hood: [
    body(cream, 'M60 14q36 14 36 60v18q0 10-10 10H34q-10 0-10-10V74q0-46 36-60z'),
    mark(ink, 'M60 34q22 9 22 34 0 20-22 20T38 68q0-25 22-34z'),
    line(lamp, 5, 'M42 97h36'),
    ...face(60, 64, 10, 6, cream),
  ],
  raven: [
    body(lamp, 'M82 44l24 11-24 9z'),
    body(ink, 'M28 94q-8-24 0-44 8-22 32-22 26 0 27 28 0 38-36 40z'),
    line(slate, 4.5, 'M36 80q20 4 28-16'),
    line(lamp, 5, 'M44 94v10M58 94v10'),
    ...eye(66, 48, 7.5, cream),
  ],
  helmet: [
    body(lamp, 'M54 8h12q18 4 18 22H54z'),
    body(cream, 'M28 66q0-42 32-42t32 42v26q0 8-8 8H74V76H46v24H36q-8 0-8-8z'),
    mark(ink, box(38, 53, 44, 20, 7)),
    ...face(60, 62, 11, 5.5, cream),
  ],
  'top-hat': [
    body(ink, 'M36 20q24-8 48 0l-3 42H39z'),
    mark(lamp, 'M36 46q24 6 48 0l-1 12q-23 6-46 0z'),
    body(ink, 'M22 60q38 12 76 0 6 0 5 5-2 4-9 6-34 8-68 0-7-2-9-6-1-5 5-5z'),
    ...face(60, 34, 11, 5.5, cream),
    body(cream, 'M60 88q-12-8-24 1 5 14 24 7 19 7 24-7-12-9-24-1z'),
  ],
  beer: [
    line(lamp, 9, 'M84 54h7q9 0 9 9v12q0 9-9 9h-7'),
    body(lamp, 'M28 42h56v48q0 10-10 10H38q-10 0-10-10z'),
    body(cream, 'M26 47q-7-14 9-17 5-13 18-7 12-10 20 3 17-2 15 12-1 9-11 8-4 8-11 3-6 9-13 2-7 8-13 0-9 4-14-4z'),
    ...wink(45, 66, 6),
    ...wink(67, 66, 6),
    ...smile(56, 80),
  ],
  cloche: [
    body(lamp, disc(60, 27, 8)),
    body(cream, 'M22 78q0-44 38-44t38 44z'),
    body(lamp, 'M18 80h84q2 0 2 4-1 8-10 8H26q-9 0-10-8 0-4 2-4z'),
    ...face(60, 60, 13, 6),
    ...smile(60, 71, 10),
  ],
  candle: [
    body(lamp, flame(60, 26, 9)),
    mark(yellow, flame(60, 30, 4.5)),
    body(cream, box(41, 46, 38, 56, 8)),
    mark(white, 'M39 50h42v10q-5 6-10 0-4 10-9 1-7 5-11-3-6 6-12 0z'),
    ...face(60, 76, 10, 5.5),
    ...smile(60, 87, 9),
  ],
  crown: [
    body(cream, 'M24 84l-7-46 23 17 20-33 20 33 23-17-7 46z'),
    body(lamp, 'M24 82q36 9 72 0v13q-36 9-72 0z'),
    mark(red, disc(60, 37, 4)),
    ...face(60, 64, 13, 6.5),
  ],
  potion: [
    body(cream, 'M50 24h20v16q26 10 26 34 0 24-36 24T24 74q0-24 26-34z'),
    mark(green, 'M24 68q18-8 36 0t36 0q3 32-36 32T24 68z'),
    body(lamp, box(48, 16, 24, 9, 2)),
    mark(white, disc(74, 60, 3.5), disc(66, 50, 2.5)),
    ...face(60, 80, 13, 6.5),
  ],
  lips: [
    body(red, 'M14 56q26-36 46-20 20-16 46 20-18 38-46 38T14 56z'),
    mark(ink, 'M28 57q32-13 64 0-32 15-64 0z'),
    mark(white, 'M44 54q16-5 32 0v4q-16 4-32 0z'),
    line(pink, 5, 'M34 46q7-8 15-7'),
  ],
  spy: [
    body(ink, 'M38 24q22-10 44 0l7 26H31z'),
    mark(lamp, 'M34 40q26 6 52 0l2 9q-28 5-56 0z'),
    body(ink, 'M16 54q44-12 88 0 4 4-2 6-42 8-84 0-6-2-2-6z'),
    body(cream, disc(41, 80, 17), disc(79, 80, 17)),
    line(cream, 6, 'M55 78q5-5 10 0'),
    ...eye(41, 80, 8),
    ...wink(79, 80, 8),
  ],
  imp: imp(lamp),
  /** For an orange ground. */
  'imp-pale': imp(cream),
  mask: [
    body(lamp, 'M78 32q4-14 20-20 4 18-6 32z'),
    body(cream, 'M60 26q-22-8-38 6-2 40 38 68z'),
    body(ink, 'M60 26q22-8 38 6 2 40-38 68z'),
    ...eye(42, 54, 8),
    ...wink(78, 54, 8, cream),
    ...smile(50, 72, 10),
    ...smile(70, 72, 10, cream),
  ],
  veil: [
    body(white, 'M60 22q40 8 42 76-10 6-18-2-12 8-24 0-12 8-24 0-8 8-18 2 2-68 42-76z'),
    body(cream, disc(60, 62, 25)),
    body(lamp, 'M36 34q24-16 48 0l-4 12q-20-10-40 0z'),
    mark(white, disc(46, 36, 4), disc(60, 32, 4.5), disc(74, 36, 4)),
    ...face(60, 62, 10, 5.5),
    ...smile(60, 74, 9),
  ],
  bow: [
    line(cream, 3.5, 'M38 16L24 60l14 44'),
    line(lamp, 10, 'M38 16q14 4 22 18 18 26 0 52-8 14-22 18'),
    line(cream, 7, 'M22 60h62'),
    body(red, 'M28 60L18 48H8l6 12-6 12h10z'),
    body(cream, 'M80 42l28 18-28 18z'),
    ...eye(88, 60, 5),
  ],
} satisfies Record<string, Drawing>


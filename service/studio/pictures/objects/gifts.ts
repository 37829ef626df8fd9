/*
 * Builds a table of drawings, one for each gift, at the moment the module loads. An entry is a
 * list of coloured shapes: `body`, `line` and `mark` take a colour and paths, while `face`, `eye`,
 * `smile` and `wink` are spread because they add to the list as lists. The order runs from back to
 * front, so features follow the shape that carries them, and the ring of `moon` has one arc before
 * the disc and one after it. `crown` copies the shapes of the role's crown, turning cream to
 * yellow without touching the original, whereas `rocket` is the very list that `things` holds.
 */
import { blue, cream, dusk, green, ink, lamp, moon, pink, red, slate, teal, violet, white, yellow } from '../colours'
import { body, eye, face, line, mark, smile, wink, type Drawing } from '../drawing'
import { arch, box, disc, flame, heart, polar, scallops, star } from '../shapes'
import { roleObjects } from './roles'
import { things } from './things'

/** Dark, but seen on a dark page. */
const night = '#333c69'

/**
 * Spaces `count` discs evenly on a circle of radius `r` and joins their paths into one string, so
 * that `body` gets the whole ring as a single path. The first disc is at -90 degrees: six of them
 * stand at -90, -30, 30, 90, 150 and 210. In `flower`, with `r` 20 and `size` 14, neighbouring
 * centres are 20 apart, less than two radii, so the petals overlap. They reach inwards to 6 from
 * the middle, and the yellow disc of radius 15, listed after them, covers that gap. A count of 0
 * gives an empty string.
 */
const petals = (x: number, y: number, r: number, size: number, count: number) =>
  Array.from({ length: count }, (_, i) => disc(...polar(x, y, r, (i * 360) / count - 90), size)).join('')

/** What players give each other, from a flower to the full moon. */
export const gifts = {
  flower: [
    line('#2fae6b', 7, 'M60 62v44'),
    body('#3fc57c', 'M60 96Q36 96 32 78q20-2 28 18zM60 90q4-20 26-20-2 20-26 20z'),
    body(pink, petals(60, 42, 20, 14, 6)),
    body(yellow, disc(60, 42, 15)),
    ...face(60, 40, 6, 3.6),
    ...smile(60, 47, 6),
  ],
  candy: [
    line(cream, 7, 'M60 74v34'),
    body(red, disc(60, 44, 32)),
    line(white, 6, ...[0, 60, 120, 180, 240, 300].map(a => `M${polar(60, 44, 30, a).join(' ')}Q${polar(60, 44, 27, a + 26).join(' ')} ${polar(60, 44, 19, a + 34).join(' ')}`)),
    body(lamp, 'M60 82L42 74v18zM60 82l18-8v18z'),
    ...face(60, 44, 11, 5.5),
  ],
  tea: [
    line(red, 7, 'M66 32L74 8'),
    body(cream, 'M32 38h56l-7 58q-1 8-9 8H48q-8 0-9-8z'),
    mark('#c98a5b', 'M34 50h52l-5 44q-1 8-9 8H48q-8 0-9-8z'),
    mark(ink, disc(47, 94, 4), disc(57, 96, 4), disc(67, 94, 4), disc(75, 88, 4), disc(52, 86, 4), disc(62, 87, 4)),
    body(lamp, box(26, 30, 68, 10, 5)),
    ...face(60, 62, 12, 6),
    ...smile(60, 74, 10),
  ],
  kiss: [
    body(red, 'M10 66q22-32 42-18 20-14 40 18-16 36-40 36T10 66z'),
    mark(ink, 'M24 67q28-11 56 0-28 13-56 0z'),
    line(pink, 4.5, 'M28 57q6-7 13-6'),
    body(pink, heart(86, 28, 16)),
    body(pink, heart(54, 22, 9)),
    ...face(86, 26, 6, 3.5),
  ],
  bomb: [
    line(dusk, 6, 'M78 34q4-16 18-14'),
    body(yellow, star(100, 20, 13, 8, 0.5)),
    body(lamp, box(64, 28, 22, 16, 4)),
    body(night, disc(54, 68, 37)),
    line('#7482bd', 5, 'M28 58q6-14 18-17'),
    ...face(54, 66, 14, 8, cream),
    ...smile(54, 86, 16, lamp),
  ],
  cheers: [
    body(yellow, star(60, 16, 12, 8, 0.5)),
    line(lamp, 7, 'M18 54H12q-6 0-6 6v10q0 8 8 8h6M102 54h6q6 0 6 6v10q0 8-8 8h-6'),
    body(lamp, 'M18 44l34 6-5 46q-1 6-8 5l-16-3q-6-1-6-7zM102 44l-34 6 5 46q1 6 8 5l16-3q6-1 6-7z'),
    body(cream, 'M16 46q-2-10 8-12 6-8 14 0 12-2 16 8 2 8-6 10zM104 46q2-10-8-12-6-8-14 0-12-2-16 8-2 8 6 10z'),
    ...eye(34, 70, 6),
    ...wink(86, 70, 6),
    ...smile(34, 82, 8),
    ...smile(86, 82, 8),
  ],
  cake: [
    body(lamp, flame(60, 14, 5)),
    line(white, 6, 'M60 24v12'),
    body(pink, 'M28 44q0-8 8-8h48q8 0 8 8v18H28z'),
    body(cream, box(18, 62, 84, 38, 8)),
    mark(white, scallops(16, 58, 88, 8, 6)),
    mark(red, disc(40, 47, 4), disc(60, 47, 4), disc(80, 47, 4)),
    ...face(60, 82, 14, 6),
    ...smile(60, 92, 10),
  ],
  bear: [
    body('#c98a5b', disc(32, 30, 15), disc(88, 30, 15)),
    body('#c98a5b', 'M60 20q42 0 42 42 0 40-42 40T18 62q0-42 42-42z'),
    mark(cream, disc(32, 30, 7), disc(88, 30, 7), disc(60, 76, 21, 17)),
    mark(ink, disc(60, 68, 6, 4.5)),
    ...face(60, 54, 20, 7),
    ...smile(60, 79, 13),
    body(red, 'M60 100L40 92v18zM60 100l20-8v18z'),
  ],
  ring: [
    line(yellow, 11, disc(60, 74, 28)),
    body('#8fe3ff', 'M44 10h32l14 16-30 28-30-28z'),
    mark('#d6f6ff', 'M44 9h32l-6 16H50z'),
    mark(blue, 'M60 56L50 25h20z'),
    ...face(60, 29, 7, 3.8),
  ],
  wish: [
    body(dusk, box(42, 12, 36, 12, 4)),
    body('#bfe0ff', 'M42 26h36v6q16 6 16 22v36q0 14-14 14H40q-14 0-14-14V54q0-16 16-22z'),
    body(yellow, star(60, 68, 27, 5, 0.55)),
    ...face(60, 66, 8, 5),
    ...smile(60, 76, 8),
    mark(white, star(38, 48, 5), star(84, 46, 4), star(84, 92, 4)),
  ],
  balloon: [
    line(dusk, 3.5, 'M44 72l6 18M76 72l-6 18'),
    body(red, 'M60 8q36 0 36 34 0 22-24 34H48Q24 64 24 42 24 8 60 8z'),
    mark(cream, 'M60 6q15 8 15 36 0 24-8 36H53q-8-12-8-36 0-28 15-36z'),
    body(lamp, 'M46 90h28l-3 18H49z'),
    ...face(60, 42, 7.5, 4.8),
    ...smile(60, 53, 7),
  ],
  boat: [
    line(dusk, 5, 'M60 12v58'),
    body(white, 'M54 18v44H24Q40 46 54 18z'),
    body(lamp, 'M66 14q26 18 30 48H66z'),
    body(moon, 'M10 62q24 14 50 14t50-14q-6 42-50 42T10 62z'),
    ...face(60, 88, 14, 6),
    ...smile(60, 97, 9),
  ],
  crown: [...roleObjects.crown.map(shape => (shape.colour === cream ? { ...shape, colour: yellow } : shape)), body(teal, disc(17, 36, 5), disc(103, 36, 5))],
  car: [
    body(lamp, 'M96 44h16l-4 10H94z'),
    body(red, 'M6 80v-8q12-9 30-10 14-18 34-18 16 0 24 16l14 4q6 2 6 10v8q0 5-5 5H11q-5 0-5-7z'),
    mark('#bfe9ff', 'M45 61q10-11 22-11v11zM72 50q10 1 15 11H72z'),
    mark(white, 'M4 71q12-5 26-6l-3 6q-12 1-23 6z'),
    body(night, disc(32, 86, 14), disc(90, 86, 14)),
    mark(cream, disc(32, 86, 7), disc(90, 86, 7)),
    ...face(61, 73, 8, 4.6),
  ],
  wheel: [
    line(dusk, 7, 'M60 54L36 106M60 54l24 52M28 106h64'),
    line(cream, 6, disc(60, 54, 36)),
    line(cream, 4, ...[0, 45, 90, 135].map(a => `M${polar(60, 54, 36, a).join(' ')}L${polar(60, 54, 36, a + 180).join(' ')}`)),
    ...[red, yellow, teal, violet, pink, blue, lamp, green].map((colour, i) => body(colour, disc(...polar(60, 54, 40, i * 45 - 90), 9))),
    body(lamp, disc(60, 54, 17)),
    ...face(60, 52, 7, 4.4),
    ...smile(60, 60, 7),
  ],
  fireworks: [
    line(yellow, 6, ...[-90, -45, 0, 45, 90, 135, 180, 225].map(a => `M${polar(60, 52, 27, a).join(' ')}L${polar(60, 52, 44, a).join(' ')}`)),
    line(red, 6, ...[-67, -22, 23, 68, 113, 158, 203, 248].map(a => `M${polar(60, 52, 27, a).join(' ')}L${polar(60, 52, 35, a).join(' ')}`)),
    body(cream, star(60, 52, 22, 8, 0.75)),
    ...face(60, 50, 8, 5),
    ...smile(60, 60, 9),
  ],
  whale: [
    line('#8fd6ff', 6, 'M48 32V18M48 18Q48 8 36 10M48 18q0-10 12-8'),
    body(blue, 'M10 70q0-34 40-34 34 0 40 22 8-2 8-12-12-2-12-14 10-2 14 6 4-8 14-6 0 12-10 14 8 50-44 54-50 2-50-30z'),
    mark(cream, 'M12 80q18 12 44 8 24-4 38 0-12 14-36 14-40 0-46-22z'),
    ...eye(32, 66, 6.5),
    ...wink(64, 66, 6.5),
    ...smile(48, 76, 10),
  ],
  castle: [
    line(dusk, 4, 'M60 22V6'),
    body(red, 'M60 6l16 5-16 6z'),
    body(lamp, 'M28 26l16 24H12zM92 26l16 24H76z'),
    body(cream, 'M16 52h24v16h6V26h8v8h12v-8h8v42h6V52h24v50H16z'),
    mark(slate, arch(51, 78, 18, 26), arch(24, 62, 8, 13), arch(88, 62, 8, 13)),
    ...face(60, 54, 7, 4.6),
    ...smile(60, 65, 7),
  ],
  rocket: things.rocket,
  moon: [
    line(yellow, 6, 'M10 78A54 16-20 0 1 110 42'),
    body(moon, disc(60, 58, 37)),
    line(yellow, 6, 'M10 78A54 16-20 0 0 110 42'),
    ...face(58, 46, 13, 7),
    ...smile(57, 60, 12),
    body(white, star(98, 94, 9), star(20, 24, 8)),
  ],
} satisfies Record<string, Drawing>

/**
 * The keys of the table as a union, such as 'flower' or 'whale'. This works because the table is
 * checked with `satisfies`: an annotation of `Record<string, Drawing>` would widen the keys to
 * plain strings, and a misspelt name would then compile. A new entry joins the type by itself, and
 * renaming one breaks the build wherever the old name is used with this type. The type is gone at
 * run time, so a name that comes in as data has to be looked up in `gifts` before it counts as one
 * of these.
 */
export type GiftName = keyof typeof gifts

/*
 * Draws portrait frames on a square of 120 units and cuts a round hole through the middle. Small
 * helpers return path data: one repeats a shape along a circle, others grow leaves from it, and
 * the table of frames combines these paths with a ring into layered drawings. A drawing then goes
 * through framed, which clips it, and through svg, which supplies the palette. Coordinates are
 * absolute with the centre at 60, 60, so a change to the ring's radius has to be matched by hand
 * in the ornaments.
 */
import { blue, cream, lamp, moon, pink, red, teal, violet, white, yellow } from './colours'
import { body, line, mark, type Drawing } from './drawing'
import { box, disc, heart, polar, star } from './shapes'
import { svg } from './svg'

/**
 * A ring around a portrait (radius 41 of these 120 units) and one strong silhouette on top.
 * Faces and the name below stay free, so nothing reaches in, and nothing hangs out at the bottom.
 */
const ring = (colour: string, width = 7) => line(colour, width, disc(60, 60, 43))

/** One shape repeated along the ring. */
const along = (from: number, to: number, count: number, shape: (x: number, y: number, i: number) => string, r = 45) =>
  Array.from({ length: count }, (_, i) => shape(...polar(60, 60, r, from + (i * (to - from)) / Math.max(1, count - 1)), i)).join('')

/** A leaf, petal or feather that grows from the ring, `lean` degrees off the straight way out. */
const blade = (angle: number, length: number, width: number, lean = 0, r = 44) => {
  // The root lies on the circle of radius r, and both edges start and end there or at the tip.
  // With angle 150 and lean 34 the leaf points to 184 degrees.
  const [x, y] = polar(60, 60, r, angle)
  const [tipX, tipY] = polar(x, y, length, angle + lean)
  // The two control points sit half the length away from the root, turned by width to either side,
  // so width is an angle and not a distance. A curve goes only halfway to its control point:
  // length 19 and width 42 give a bulge of 19 / 4 × sin 42, about 3.2 units on each side.
  const [leftX, leftY] = polar(x, y, length / 2, angle + lean - width)
  const [rightX, rightY] = polar(x, y, length / 2, angle + lean + width)
  return `M${x} ${y}Q${leftX} ${leftY} ${tipX} ${tipY}Q${rightX} ${rightY} ${x} ${y}z`
}
/**
 * Both ends are included, so seven leaves from 150 to 262 stand 112 / 6, about 18.7 degrees,
 * apart. Count must be at least 2, since the step divides by count - 1. To mirror a row, take 180
 * minus each angle and turn the sign of lean: 150 to 262 with 34 becomes 30 to -82 with -34.
 */
const blades = (from: number, to: number, count: number, length: number, width: number, lean = 0) =>
  Array.from({ length: count }, (_, i) => blade(from + (i * (to - from)) / (count - 1), length, width, lean)).join('')

/**
 * Parts are painted in list order. What comes before the ring has its root hidden under it, as the
 * cat's ears do; what comes after lies on top, as the bow does. The sun sets 16 discs from 0 to
 * 337.5, in steps of 22.5 degrees, and stops one step short of 360 so that the last does not fall
 * on the first. The keys end up in the file names.
 */
export const frames = {
  cat: [
    body(lamp, 'M20 44L17 8q1-4 5-2l30 16zM100 44l3-36q-1-4-5-2L68 22z'),
    mark(cream, 'M26 30l-1-14 13 8zM94 30l1-14-13 8z'),
    ring(lamp),
  ],
  phones: [line(cream, 9, 'M14 58a46 46 0 0 1 92 0'), ring(violet), body(lamp, box(5, 48, 16, 30, 8), box(99, 48, 16, 30, 8))],
  bow: [
    ring(pink),
    body(
      red,
      along(192, 218, 2, (x, y) => heart(x, y, 5.5), 47),
      along(348, 322, 2, (x, y) => heart(x, y, 5.5), 47),
    ),
    body(red, 'M60 15Q42 0 35 7t2 17q12 3 23-9 11 12 23 9 9-10 2-17T60 15z'),
    body(cream, disc(60, 15, 5)),
  ],
  leaves: [mark('#8ff0d6', blades(150, 262, 7, 19, 42, 34), blades(30, -82, 7, 19, 42, -34)), ring(teal, 6), mark(yellow, disc(60, 15, 5))],
  crown: [ring(blue), body(yellow, 'M37 25L33 6l13 7L60 3l14 10 13-7-4 19q-23-8-46 0z'), mark(red, disc(60, 13, 3))],
  sun: [
    mark(
      yellow,
      along(0, 337.5, 16, (x, y) => disc(x, y, 7), 46),
    ),
    ring('#ffe9a8'),
  ],
  stars: [
    ring(yellow),
    body(cream, star(23, 31, 7, 5, 0.5), star(97, 31, 7, 5, 0.5), star(37, 17, 8, 5, 0.5), star(83, 17, 8, 5, 0.5)),
    body(lamp, star(60, 14, 12, 5, 0.5)),
  ],
  rabbit: [
    body(white, 'M44 22Q34 2 18 3 4 6 12 20q8 12 20 12zM76 22Q86 2 102 3q14 3 6 17-8 12-20 12z'),
    mark(pink, 'M38 20Q30 8 20 9q-8 2-2 10 6 8 14 8zM82 20Q90 8 100 9q8 2 2 10-6 8-14 8z'),
    ring('#ffe8ef'),
    mark(pink, heart(60, 16, 5)),
  ],
  imp: [body(red, 'M44 20Q24 22 16 3 6 26 30 38zM76 20q20 2 28-17 10 23-14 35z'), ring('#4a2350'), line(red, 3, 'M17 60a43 43 0 0 1 86 0')],
  moon: [ring('#5f73d8'), body(moon, 'M34 4a18 18 0 1 0 10 28A17 17 0 0 1 34 4z'), body(cream, star(84, 13, 8), star(104, 30, 5.5))],
  cloud: [
    line(red, 4, 'M11 60a49 49 0 0 1 98 0'),
    line(yellow, 4, 'M14.5 60a45.5 45.5 0 0 1 91 0'),
    line('#5fd4ff', 5, disc(60, 60, 42)),
    body(
      white,
      'M10 82a9 9 0 0 1-1-17 11 11 0 0 1 17-7 12 12 0 0 1 16 12q4 12-8 12zM86 82a9 9 0 0 1-6-15 13 13 0 0 1 19-9 10 10 0 0 1 13 8 8.5 8.5 0 0 1-2 16z',
    ),
  ],
  blossom: [
    ring('#c98a6b', 5),
    mark(teal, blade(222, 14, 40, 20), blade(322, 14, 40, -20), blade(250, 12, 40, 30)),
    ...[
      [34, 25, 11],
      [86, 25, 8],
      [60, 15, 9],
    ].flatMap(([x, y, r]) => [
      body(r === 11 ? pink : '#ffc3d6', ...[0, 72, 144, 216, 288].map((a) => disc(...polar(x!, y!, r! * 0.62, a - 90), r! * 0.42))),
      mark(yellow, disc(x!, y!, r! * 0.3)),
    ]),
  ],
  blaze: [
    body(red, 'M18 52Q6 34 20 18q2 10 8 12Q26 12 44 4q-2 10 6 14 0-10 10-17 10 7 10 17 8-4 6-14 18 8 16 26 6-2 8-12 14 16 2 34z'),
    body(yellow, 'M24 50q-4-8 2-16 4 4 8 2 0-10 8-16 4 8 10 6 6-4 8-12 2 8 8 12 6 2 10-6 8 6 8 16 4 2 8-2 6 8 2 16z'),
    ring(lamp),
  ],
  wings: [
    body(
      white,
      'M24 70Q4 66 3 48q6 4 10 3Q0 40 4 24q6 8 12 8-6-12 2-24 14 10 24 24zM96 70q20-4 21-22-6 4-10 3 13-11 9-27-6 8-12 8 6-12-2-24-14 10-24 24z',
    ),
    ring('#cfe4ff'),
    line(yellow, 4, 'M44 8a16 5 0 1 0 32 0a16 5 0 1 0-32 0z'),
  ],
  deer: [
    line('#c98a4b', 6, 'M42 21Q24 22 19 4M33 20L22 27M24 13L11 14M78 21q18 1 23-17M87 20l11 7M96 13l13 1'),
    ring('#c98a4b'),
    body('#e0a868', 'M28 30Q10 26 8 40q10 6 18 0zM92 30q18-4 20 10-10 6-18 0z'),
    body(red, disc(60, 16, 5.5)),
  ],
  pro: [
    ring(violet),
    line(teal, 4, 'M17 60a43 43 0 0 1 12-30M103 60a43 43 0 0 0-12-30'),
    body(lamp, 'M42 6h36q14 0 15 16 0 10-7 10-6 0-10-8H44q-4 8-10 8-7 0-7-10Q28 6 42 6z'),
    mark(cream, box(37, 13, 12, 4, 1), box(41, 9, 4, 12, 1), disc(74, 11, 3), disc(80, 17, 3)),
  ],
} satisfies Record<string, Drawing>

/** Everything stays behind the portrait: the picture has a round hole. */
export const framed = (drawing: Drawing) =>
  svg(
    120,
    120,
    (p) =>
      `<clipPath id="hole"><path clip-rule="evenodd" d="${box(0, 0, 120, 120)}${disc(60, 60, 40)}"/></clipPath>` +
      `<g clip-path="url(#hole)">${p.draw(drawing)}</g>`,
  )

/**
 * The clip path in framed holds the square and a disc of radius 40 in one path, and the evenodd
 * rule makes the disc count as outside. A ring 7 wide around radius 43 covers 39.5 to 46.5, so it
 * loses its innermost half unit. A portrait of radius 41 still reaches one unit under the ring,
 * which leaves no gap between them.
 */
export const frameFiles = () => Object.fromEntries(Object.entries(frames).map(([name, drawing]) => [`frame-${name}.svg`, framed(drawing)]))

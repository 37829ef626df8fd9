/*
 * Draws the still pictures as SVG files of 120 by 120. The table maps a name to a function that
 * takes a palette and returns markup; rings and passing make such functions for pictures of the
 * same pattern. Nothing in the table is drawn until thumbFiles hands the functions to svg, which
 * gives each picture a palette of its own.
 */
import { cast, type CastName, objects } from './art'
import { blue, cream, ink, lamp, night, pink, red, white, yellow } from './colours'
import { recolour, type Palette } from './drawing'
import { box, disc, heart, polar, star } from './shapes'
import { svg } from './svg'

/** How goods that move look while they stand still in the shop. */

/** A raven that is seen in a dark room. */
export const nightRaven = recolour(objects.raven, (colour) => (colour === ink ? night : colour))

/**
 * Outlines joined in one string make a single path, so the opacity counts once even where they
 * overlap.
 */
const flat = (colour: string, d: string, opacity = 1) => `<path fill="${colour}" opacity="${opacity}" d="${d}"/>`

/**
 * The rings fade outwards with opacities 1, 0.7 and 0.4. Charms sit 45 units from the middle,
 * starting at the top: with 4 the first two are at 60, 15 and 105, 60.
 */
const rings = (colour: string, charm: (x: number, y: number) => string, count: number) => (palette: Palette) =>
  [34, 43, 52]
    .map((r, i) => `<path fill="none" stroke="${palette.paint(colour)}" stroke-width="4" opacity="${1 - i * 0.3}" d="${disc(60, 60, r)}"/>`)
    .join('') +
  flat(colour === pink ? red : cream, Array.from({ length: count }, (_, i) => charm(...polar(60, 60, 45, (i * 360) / count - 90))).join(''))

const passing = (name: CastName, trail: string) => (p: Palette) =>
  flat(trail, star(16, 88, 9) + star(32, 104, 6) + star(10, 62, 5)) + p.place(cast[name], 66, 56, 0.84, -6)

/**
 * Markup that comes later is painted on top, so the order of the terms matters. In the moonrise
 * the two discs add up to about 0.21 white where they overlap.
 */
const thumbs: Record<string, (palette: Palette) => string> = {
  'effect-rocket': (p) => flat(yellow, star(22, 92, 9) + star(12, 72, 5) + star(42, 104, 6)) + p.place(objects.rocket, 70, 52, 0.82, 45),
  'effect-ravens': (p) => p.place(nightRaven, 38, 34, 0.42) + p.place(nightRaven, 92, 40, 0.36) + p.place(nightRaven, 62, 82, 0.6),
  'effect-moonrise': (p) =>
    flat(white, disc(60, 60, 56), 0.1) +
    flat(white, disc(60, 60, 44), 0.12) +
    p.place(objects.moon, 60, 60, 0.72) +
    flat(cream, star(16, 24, 6) + star(104, 30, 7) + star(98, 98, 5)),
  'card-time': (p) =>
    `<g transform="rotate(-8 60 60)"><path fill="${p.paint(blue)}" d="${box(22, 8, 76, 104, 14)}"/>${flat(white, box(30, 16, 60, 88, 9), 0.18)}</g>` +
    p.place(objects.clock, 60, 60, 0.62, -8) +
    flat(cream, star(92, 22, 8) + star(26, 98, 7)),
  'speak-stars': rings(yellow, (x, y) => star(x, y, 10), 5),
  'speak-hearts': rings(pink, (x, y) => heart(x, y, 7), 4),
  'speak-sun': rings(lamp, (x, y) => star(x, y, 11, 8, 0.62), 6),
  'speak-pink': rings('#ffa9c5', (x, y) => disc(x - 3, y + 5, 5) + box(x, y - 9, 3, 14) + box(x, y - 9, 9, 4), 4),
  'speak-sea': rings('#5fd4ff', (x, y) => disc(x, y, 7), 5),
  'effect-piglet': passing('piglet', pink),
  'effect-roses': passing('rose-boat', red),
  'effect-pumpkin': passing('pumpkin', yellow),
}

export const thumbFiles = () => Object.fromEntries(Object.entries(thumbs).map(([name, draw]) => [`${name}.svg`, svg(120, 120, draw)]))

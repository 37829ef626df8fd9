/*
 * Draws wide banners whose left half stays plain for text. The background comes first, with its
 * right half in shade, then a pale disc and stars, then two small objects without faces. The hero
 * is drawn last, so it lies over its neighbours.
 */
import { objects, type ObjectName } from './art'
import { unlit, white } from './colours'
import { faceless, type Palette } from './drawing'
import { disc, star } from './shapes'
import { svg } from './svg'

/** A strip of 694 × 120 units. The app writes on the left; everything drawn keeps to the right half. */
const width = 694
const height = 120

interface Banner {
  /** Deep enough for white text. */
  colour: string
  hero: ObjectName
  beside: [ObjectName, ObjectName]
}

/**
 * The keys become the file names. Heroes and neighbours have to be in `objects`; the guests of
 * `cast` don't count.
 */
const banners: Record<string, Banner> = {
  fullmoon: { colour: '#3d3a8c', hero: 'moon', beside: ['lantern', 'house'] },
  workshop: { colour: '#0f6a70', hero: 'story', beside: ['quill', 'potion'] },
  newyear: { colour: '#7a2c5a', hero: 'purse', beside: ['ticket', 'gift'] },
  boats: { colour: '#1d5c86', hero: 'gift', beside: ['purse', 'ticket'] },
  pass: { colour: '#5a4a1c', hero: 'calendar', beside: ['crown', 'diamond'] },
  contest: { colour: '#2f4a9c', hero: 'cup', beside: ['crown', 'bolt'] },
  newcomer: { colour: '#7b3470', hero: 'imp', beside: ['crystal-ball', 'cards'] },
}

/**
 * At scale 1.3 the hero's canvas is 156 units high and reaches from -4 to 152, so whatever a
 * drawing has below about y = 95 falls outside the strip.
 */
const banner =
  ({ colour, hero, beside: [left, right] }: Banner) =>
  (palette: Palette) =>
    `<path fill="${colour}" d="M0 0h${width}v${height}H0z"/><path fill="${unlit(colour)}" d="M${width / 2} 0h${width / 2}v${height}H${width / 2}z"/>` +
    `<path fill="${white}" opacity=".08" d="${disc(560, 74, 104)}"/>` +
    `<path fill="${white}" opacity=".8" d="${star(402, 30, 6) + star(492, 22, 5) + star(640, 28, 7) + star(452, 96, 4)}"/>` +
    palette.place(faceless(objects[left]), 440, 78, 0.62, -8) +
    palette.place(faceless(objects[right]), 662, 92, 0.62, 8) +
    palette.place(objects[hero], 560, 74, 1.3)

export const bannerFiles = () =>
  Object.fromEntries(Object.entries(banners).map(([name, picture]) => [`${name}.svg`, svg(width, height, banner(picture))]))

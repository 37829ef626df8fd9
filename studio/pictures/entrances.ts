/*
 * Builds one wide SVG for each entry of a table, in layers: a coloured ribbon, a small companion,
 * a large hero. The files function walks the table and binds each entry to a drawing function,
 * which svg then runs with the palette that all fills and placed drawings go through. The strip
 * measures are shared by the ribbon and the canvas size, so a moved portrait seat takes its halo
 * along, while the ribbon itself has fixed coordinates.
 */
import { cast, type CastName } from './art'
import { cream, white } from './colours'
import { faceless, type Palette } from './drawing'
import { box, disc, star } from './shapes'
import { svg } from './svg'

/** The strip that announces who comes in: 750 × 300 units, with a seat for the portrait and room for the name on the left. */
export const strip = { width: 750, height: 300, portrait: { x: 138, y: 168, r: 46 }, name: { x: 204, y: 168, width: 250 } }

/**
 * The colour fills the ribbon. The hero is painted last and at 1.5, so it covers the companion
 * where they meet; the companion is drawn at 0.6 and without a face.
 */
export interface Entrance {
  colour: string
  hero: CastName
  beside: CastName
}

/**
 * The key becomes part of the file name and need not match the hero: royal shows the crown.
 */
export const entrances: Record<string, Entrance> = {
  rocket: { colour: '#5a4fd0', hero: 'rocket', beside: 'moon' },
  raven: { colour: '#3aa894', hero: 'raven', beside: 'lantern' },
  royal: { colour: '#d0558a', hero: 'crown', beside: 'gift' },
  panda: { colour: '#3f9e63', hero: 'panda', beside: 'lantern' },
  tiger: { colour: '#3d7fd0', hero: 'tiger', beside: 'megaphone' },
  signal: { colour: '#8a56c8', hero: 'signal', beside: 'phone' },
  snow: { colour: '#4f7fb8', hero: 'snow-castle', beside: 'moon' },
  cherry: { colour: '#c0567f', hero: 'cherry', beside: 'lantern' },
  letter: { colour: '#2f9a92', hero: 'flower-letter', beside: 'quill' },
}

export const ribbon =
  ({ colour }: Entrance) =>
  (palette: Palette) => {
    // The name ends at 204 + 250 = 454, just before the first star, whose left edge is 470 - 8 =
    // 462.
    const { x, y, r } = strip.portrait
    return (
      `<path fill="${palette.paint(colour, 375)}" d="${box(80, 108, 590, 120, 60)}"/>` +
      `<path fill="${cream}" opacity=".25" d="${disc(x, y, r + 6)}"/>` +
      `<path fill="${white}" opacity=".8" d="${star(470, 134, 8) + star(500, 200, 6) + star(640, 140, 7)}"/>`
    )
  }

const card = (entrance: Entrance) => (palette: Palette) =>
  ribbon(entrance)(palette) +
  palette.place(faceless(cast[entrance.beside]), 488, 186, 0.6, -8) +
  palette.place(cast[entrance.hero], 582, 150, 1.5)

/**
 * The prefix keeps these names apart from the other sets that main.ts merges into the same goods
 * folder.
 */
export const entranceFiles = () =>
  Object.fromEntries(
    Object.entries(entrances).map(([name, entrance]) => [`entrance-${name}.svg`, svg(strip.width, strip.height, card(entrance))]),
  )

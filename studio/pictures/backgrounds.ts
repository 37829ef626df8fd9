/*
 * Draws the scenery behind the rooms as SVG files, one by night and one by day for each place. A
 * scene is stacked from back to front: sky, halo, orb, clouds, then three rows of silhouettes, the
 * nearer ones lower down and over the farther ones. A place brings just a tint and the names of
 * its shapes. The base colours, the slots of the rows and the sky's outlines are shared, so a
 * change to them shows in every place.
 */
import { mix, white } from './colours'
import { body, type Drawing, type Palette } from './drawing'
import { disc } from './shapes'
import { svg } from './svg'

/** The colours of the app's scenery, by night and by day. */
const times = {
  night: {
    sky: ['#111736', '#1d2450'],
    halo: '#28305f',
    orb: ['#ffe0b0', '#f0bd85'],
    cloud: '#262e5c',
    land: ['#2c3775', '#222b5e', '#1a2149'],
  },
  day: {
    sky: ['#a9d4ff', '#d5eaff'],
    halo: '#c6e2ff',
    orb: ['#ffd873', '#ffbf4d'],
    cloud: '#ffffff',
    land: ['#b4d3f5', '#9cc3ee', '#84b0e3'],
  },
} as const
type Time = keyof typeof times

/** What a place is built of: 120 wide, the top at 0, and deep enough to reach the ground. */
const shapes = {
  tree: 'M60 2q52 0 52 58 0 44-40 48v700H48V108Q8 104 8 60 8 2 60 2z',
  pine: 'M60 2l34 62H80l32 60H70v700H50V124H8l32-60H26z',
  peak: 'M60 2Q80 20 150 190v700H-30V190Q40 20 60 2z',
  dome: 'M0 820V70Q0 40 60 2q60 38 60 68v750z',
  tower: 'M0 820V0h24v20h24V0h24v20h24V0h24v820z',
  roof: 'M60 2l56 84h-12v740H16V86H4z',
  balloon: 'M60 2q56 0 56 54 0 32-36 56H40Q4 88 4 56 4 2 60 2zM44 124h32l-3 26H47z',
  hill: 'M-60 820V160Q60-100 180 160v660z',
  tent: 'M52 2h16l50 96v722H2V98z',
  lighthouse: 'M44 2h32l6 30h10v14H80l16 774H24L40 46H28V32h10z',
  column: 'M14 820V96Q2 96 2 84t12-12h92q12 0 12 12t-12 12v724z',
  cactus: 'M44 820V110H30Q8 110 8 84V56q0-10 10-10t10 10v26h16V26q0-24 16-24t16 24v80h16V76q0-10 10-10t10 10v32q0 26-22 26H76v690z',
}
type ShapeName = keyof typeof shapes

interface Place {
  /** What the place's colours lean to, by night and by day. */
  tint: Record<Time, string>
  /** Shapes of the far, the middle and the near row, repeated along it. */
  rows: [far: ShapeName[], middle: ShapeName[], near: ShapeName[]]
}

/**
 * The keys end up in the file names, as in room-campfire-night.svg, so renaming a place renames
 * its two pictures.
 */
export const places: Record<string, Place> = {
  campfire: { tint: { night: '#3b5a10', day: '#e3f0a8' }, rows: [['pine'], ['tree', 'pine'], ['tent', 'pine', 'pine']] },
  harbour: { tint: { night: '#2a4a52', day: '#cfe3e6' }, rows: [['lighthouse', 'peak'], ['roof', 'dome'], ['hill']] },
  terrace: { tint: { night: '#2b1f6b', day: '#c9cfff' }, rows: [['dome', 'tower'], ['balloon', 'dome'], ['column']] },
  forest: { tint: { night: '#0b4a45', day: '#aeeccb' }, rows: [['tree'], ['pine', 'tree'], ['tree', 'pine']] },
  castle: { tint: { night: '#4a1f66', day: '#dcc8ff' }, rows: [['roof', 'tower'], ['tower', 'roof', 'tower'], ['hill']] },
  festival: { tint: { night: '#0c3f73', day: '#9be4ee' }, rows: [['balloon'], ['dome', 'roof'], ['dome']] },
  mountains: { tint: { night: '#31406b', day: '#d5dcf7' }, rows: [['peak'], ['peak'], ['pine']] },
  desert: { tint: { night: '#5c2138', day: '#ffdcae' }, rows: [['dome', 'roof'], ['dome'], ['hill', 'cactus']] },
}

/** Left edge, top and width of what stands in each row. */
const standing: [x: number, top: number, width: number][][] = [
  [
    [-20, 570, 84],
    [66, 510, 66],
    [150, 580, 90],
    [258, 500, 62],
    [324, 560, 86],
  ],
  [
    [22, 640, 72],
    [112, 664, 60],
    [204, 634, 74],
    [296, 668, 62],
  ],
  [
    [-30, 712, 80],
    [62, 724, 84],
    [160, 714, 72],
    [246, 728, 80],
    [338, 712, 80],
  ],
]

/**
 * Takes the place and the time first and the palette later, when svg calls the result. The rows
 * must be drawn through that palette, because drawing is what registers their half-lit gradients.
 */
const scene = (place: Place, time: Time) => (palette: Palette) => {
  const { sky, halo, orb, cloud, land } = times[time]
  // Moves each channel part of the way to the tint, further by day than by night. For the
  // campfire's night sky, red goes from 17 towards 59 by 0.45 and becomes 36.
  const lean = (colour: string) => mix(colour, place.tint[time], time === 'day' ? 0.62 : 0.45)
  const rows = standing.map((row, depth) =>
    row
      .map(([x, top, width], i) => {
        // The names are repeated until the slots are full: tent, pine, pine in the near row's five
        // slots gives tent, pine, pine, tent, pine. An empty list would make the index NaN and
        // fall back to the hill.
        const names = place.rows[depth as 0 | 1 | 2]
        const drawing: Drawing = [body(lean(land[depth as 0 | 1 | 2]), shapes[names[i % names.length] ?? 'hill'])]
        const scale = width / 120
        // place wants the middle of the 120-unit canvas, while the slots give left edge and top,
        // hence half the width and 60 * scale. Slot [66, 510, 66] has scale 0.55 and its middle at
        // (99, 543).
        return palette.place(drawing, x + width / 2, top + 60 * scale, scale)
      })
      .join(''),
  )
  // Later markup covers earlier, so the rows come last. The orb keeps its own colours in every
  // place, and so do the clouds by day; the rest leans to the tint.
  return (
    `<linearGradient id="sky" x2="0" y2="1"><stop stop-color="${lean(sky[0])}"/><stop offset=".7" stop-color="${lean(sky[1])}"/></linearGradient>` +
    `<path fill="url(#sky)" d="M0 0h390v844H0z"/>` +
    `<g fill="${lean(halo)}"><path opacity=".35" d="${disc(195, 152, 185)}"/><path opacity=".6" d="${disc(195, 152, 118)}"/></g>` +
    `<path fill="${orb[0]}" d="M195 92a60 60 0 0 0 0 120z"/><path fill="${orb[1]}" d="M195 92a60 60 0 0 1 0 120z"/>` +
    `<path fill="${time === 'day' ? white : lean(cloud)}" opacity=".9" d="M-2 226a17 17 0 0 1 2-35 27 27 0 0 1 52-5 22 22 0 0 1 38 15 14 14 0 0 1-3 25zM315 140a15 15 0 0 1 2-31 24 24 0 0 1 46-4 20 20 0 0 1 33 13 12 12 0 0 1-2 22z"/>` +
    rows.join('')
  )
}

export const backgrounds = () =>
  Object.fromEntries(
    Object.entries(places).flatMap(([name, place]) =>
      (['night', 'day'] as const).map((time) => [`room-${name}-${time}.svg`, svg(390, 844, scene(place, time))]),
    ),
  )

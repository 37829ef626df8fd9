import { objects } from './art'
import { blue, pink, red, teal, violet, yellow } from './colours'
import { body, type Palette, type Shape } from './drawing'
import { arch, disc, polar, star } from './shapes'
import { roles, type Camp, type Role } from './roles'
import { svg } from './svg'

interface Plate {
  shape: Shape
  /** Where the object stands on it, and how large. */
  y: number
  scale: number
  /** What the camp's colour turns into in the folds of a curtain. */
  dark: string
}

const petals = Array.from({ length: 7 }, (_, i) => disc(...polar(60, 60, 35, (i * 360) / 7 - 90), 19)).join('')

/** Camps are told by shape and colour together: the good are cool, the evil hot. */
export const plates: Record<Camp, Plate> = {
  townsfolk: { shape: body(blue, disc(60, 60, 54)), y: 60, scale: 0.76, dark: '#1a1f5c' },
  outsider: {
    shape: body(teal, 'M47 9q13-13 26 0l38 38q13 13 0 26l-38 38q-13 13-26 0L9 73q-13-13 0-26z'),
    y: 60,
    scale: 0.66,
    dark: '#10305c',
  },
  minion: { shape: body(pink, 'M60 114C34 101 7 58 7 29 7 10 28 6 60 6s53 4 53 23c0 29-27 72-53 85z'), y: 50, scale: 0.7, dark: '#4d1250' },
  demon: { shape: body(red, star(60, 60, 57, 9, 0.8)), y: 59, scale: 0.72, dark: '#300a38' },
  traveller: { shape: body(violet, arch(12, 6, 96, 106)), y: 64, scale: 0.74, dark: '#2a1460' },
  fabled: { shape: body(yellow, petals, disc(60, 60, 30)), y: 60, scale: 0.7, dark: '#8a2f10' },
}

const emblem =
  ({ camp, object }: Role) =>
  (palette: Palette) => {
    const { shape, y, scale } = plates[camp]
    return palette.shape(shape) + palette.place(objects[object], 60, y, scale)
  }

export const emblems = () => Object.fromEntries(Object.entries(roles).map(([id, role]) => [`${id}.svg`, svg(120, 120, emblem(role))]))

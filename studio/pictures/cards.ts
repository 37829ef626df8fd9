/*
 * Draws a square card for each role, named by the role's id. The role names its objects and its
 * camp, and the camp's plate in emblems supplies the colours. card lists its layers from back to
 * front, so their order decides what hides what.
 */
import { objects } from './art'
import { cream, ink, lamp, mix, white } from './colours'
import { faceless, type Palette } from './drawing'
import { plates } from './emblems'
import { roles, type Role } from './roles'
import { disc, polar, scallops, star } from './shapes'
import { svg } from './svg'

const size = 320
const middle = size / 2

/**
 * Eight wedges of 22.5 degrees with gaps as wide between them. Their length of 340 goes well past
 * the farthest corner, about 233 away, so no ray ends inside the card.
 */
const rays = Array.from({ length: 8 }, (_, i) => {
  const edge = (angle: number) => polar(middle, 150, 340, angle).join(' ')
  return `M${middle} 150L${edge(i * 45)}L${edge(i * 45 + 22.5)}z`
}).join('')

/** One half of the curtain, drawn for the left side; `fold` is how far it reaches in. */
const curtain = (fold: number, length: number) => {
  const hang = `0h${fold}Q${fold - 6} ${length * 0.56} 0 ${length}z`
  // The right half mirrors the left in relative steps: with fold 92 the curves bend towards x = 86
  // and x = 234.
  return `M0 ${hang}M${size} 0h${-fold}q6 ${length * 0.56} ${fold} ${length}z`
}

const flat = (fill: string, d: string, opacity = 1) => `<path fill="${fill}"${opacity < 1 ? ` opacity="${opacity}"` : ''} d="${d}"/>`

/** A small stage in the camp's colour: curtain, rays, a table, and on it the object that tells the role. */
const card =
  ({ camp, object, props: [left, right] }: Role) =>
  (palette: Palette) => {
    const { shape, dark } = plates[camp]
    const cloth = mix(shape.colour, dark, 0.74)
    // Less of the dark colour than in the cloth, so the middle curtain stands out between the two
    // darker ones.
    const fold = mix(shape.colour, dark, 0.56)
    return [
      flat(palette.paint(shape.colour, middle), `M0 0h${size}v${size}H0z`),
      flat(white, rays, 0.13),
      flat(white, disc(middle, 150, 112), 0.2),
      flat(cream, star(72, 88, 13) + star(248, 76, 11) + star(262, 150, 13) + star(58, 164, 9)),
      flat(cloth, curtain(92, 214)),
      flat(fold, curtain(58, 160)),
      flat(cloth, curtain(26, 104)),
      flat(ink, scallops(0, 0, size, 22, 8)),
      palette.place(faceless(objects[left]), 56, 226, 0.72, -8),
      palette.place(faceless(objects[right]), 264, 226, 0.72, 8),
      flat(ink, `M0 258q160-24 320 0v62H0z`),
      flat(lamp, `M0 272q160-24 320 0v10q-160-24-320 0z`),
      palette.place(objects[object], middle, 154, 1.86),
    ].join('')
  }

export const cards = () => Object.fromEntries(Object.entries(roles).map(([id, role]) => [`${id}.svg`, svg(size, size, card(role))]))

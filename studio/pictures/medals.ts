import { objects, type ObjectName } from './art'
import { blue, grey, lamp, pink, red, slate, teal, violet, yellow } from './colours'
import { body, mark, recolour, type Drawing } from './drawing'
import { disc, star } from './shapes'
import { svg } from './svg'

/** What each medal shows, on a disc with twelve points. */
const medals: Record<string, [colour: string, object: ObjectName]> = {
  debut: [yellow, 'door'],
  fullmoon: [blue, 'moon'],
  storyteller: [teal, 'story'],
  slayer: [red, 'imp'],
  speaker: [pink, 'microphone'],
  seer: [violet, 'crystal-ball'],
  guardian: [blue, 'shield'],
  survivor: [teal, 'lantern'],
  champion: [lamp, 'cup'],
  giver: [pink, 'gift'],
  kin: [yellow, 'family'],
  legend: [violet, 'crown'],
}

const plate = (colour: string): Drawing => [body(colour, star(60, 60, 57, 12, 0.88)), mark(slate, disc(60, 60, 42))]

const medal = (colour: string, object: ObjectName, tint = (shade: string) => shade) =>
  svg(120, 120, (p) => p.draw(recolour(plate(colour), tint)) + p.place(recolour(objects[object], tint), 60, 60, 0.62))

/** Every medal twice: earned, and in grey for the wall of those still missing. */
export const medalFiles = () =>
  Object.fromEntries(
    Object.entries(medals).flatMap(([name, [colour, object]]) => [
      [`${name}.svg`, medal(colour, object)],
      [`${name}-grey.svg`, medal(colour, object, grey)],
    ]),
  )

import { guests } from './objects/guests'
import { roleObjects } from './objects/roles'
import { roomObjects } from './objects/rooms'
import { things } from './objects/things'
import { svg } from './svg'

export const objects = { ...roleObjects, ...roomObjects, ...things }
export type ObjectName = keyof typeof objects

/** The same with those who only appear on other pictures. */
export const cast = { ...objects, ...guests }
export type CastName = keyof typeof cast

/** Every drawn object as a file of its own, for `<Art name="cup" />`. */
export const art = () =>
  Object.fromEntries(Object.entries(objects).map(([name, drawing]) => [`${name}.svg`, svg(120, 120, (p) => p.draw(drawing))]))

export const artNames = () => ({
  'names.ts': `/** The objects in /static/art, as \`npm run pictures\` drew them. */\nexport type ArtName =\n${Object.keys(objects)
    .map((name) => `  | '${name}'\n`)
    .join('')}`,
})

import { abilities } from '../../../protocol/abilities'
import { evilStories } from './evil'
import { fabledRoles } from './fabled'
import { goodStories } from './good'
import type { RolePage } from './role'
import { trialRoles } from './trials'

export * from './role'
export { fabledRoles, trialRoles }

const stories = { ...goodStories, ...evilStories }

/** The roles of the official editions. */
export const roles: RolePage[] = abilities.map((role) => ({ ...role, ...stories[role.id]! }))

const byId = new Map([...roles, ...trialRoles, ...fabledRoles].map((role) => [role.id, role]))
export const roleOf = (id: number) => byId.get(id)

/** The order in which roles wake: in the first night, and in all later ones. Poison comes first, and who learns something comes after who changes something. */
export const wakingOrder = {
  first: [3, 10, 11, 12, 13, 14, 15, 7, 5, 13478],
  later: [3, 17, 1, 13341, 13369, 4, 13370, 18, 16, 14, 15, 7, 5, 13478],
}

import { abilities } from './abilities'
import { evilStories } from './evil'
import { fabledRoles } from './fabled'
import { goodStories } from './good'
import type { RolePage } from './role'

export * from './role'
export { fabledRoles }

const stories = { ...goodStories, ...evilStories }

/** The roles that can be dealt. */
export const roles: RolePage[] = abilities.map((role) => ({ ...role, ...stories[role.id]! }))

const byId = new Map([...roles, ...fabledRoles].map((role) => [role.id, role]))
export const roleOf = (id: number) => byId.get(id)

/** The order in which roles wake: in the first night, and in all later ones. Poison comes first, and who learns something comes after who changes something. */
export const wakingOrder = {
  first: [3, 10, 11, 12, 13, 14, 15, 7, 5],
  later: [3, 17, 1, 4, 18, 16, 14, 15, 7, 5],
}

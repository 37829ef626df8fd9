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


/*
 * Joins the role cards with their stories and finds a page by its id, first among the built-in
 * roles, then through a lookup set from outside.
 */
import { drovaskRoles } from '../../../protocol/games/drovaskRoles'
import { evilStories } from './evil'
import { fabledRoles } from './fabled'
import { goodStories } from './good'
import type { RolePage } from './role'
import { trialRoles } from './trials'

export * from './role'
export { fabledRoles, trialRoles }

const stories = { ...goodStories, ...evilStories }

/** The roles of the official editions. */
export const roles: RolePage[] = drovaskRoles.map((role) => ({ ...role, ...stories[role.id]! }))

const byId = new Map([...roles, ...trialRoles, ...fabledRoles].map((role) => [role.id, role]))
type Look = (id: number) => RolePage | undefined
let look: Look = () => undefined
/** Sets where the roles are found that players made. */
export const lookForOthersIn = (shelf: Look) => void (look = shelf)
/**
 * Reads look at each call, so a lookup set later still counts; until then other ids give
 * undefined.
 */
export const roleOf: Look = (id) => byId.get(id) ?? look(id)

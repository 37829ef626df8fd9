import { groupSizes, modifiers } from '../../../protocol/games/drovask'
import type { Role, RoleGroup } from '../../../protocol/endpoints/myCommon'

/** Groups whose roles are dealt. Travellers and fabled roles are no part of an edition's lists. */
export type DealtGroup = Exclude<RoleGroup, 5 | 6>
export const dealtGroups = [1, 2, 3, 4] as const satisfies DealtGroup[]
export type GroupCounts = Record<DealtGroup, number>

const row = ([minTownsmen, minOutsiders, minTalons, minDemons]: (typeof groupSizes)[number]) => ({
  minTownsmen,
  minOutsiders,
  minTalons,
  minDemons,
})

/** How many roles of each group play, by the number of players. */
export const peopleConfiguration: Record<number, ReturnType<typeof row>> = Object.fromEntries(
  Object.entries(groupSizes).map(([players, sizes]) => [players, row(sizes)]),
)
/** For a table that the rows above don't know. */
const unknownTable: GroupCounts = { 1: 7, 2: 2, 3: 2, 4: 1 }

const modifierSum = (roles: readonly Pick<Role, 'name'>[]) => roles.reduce((sum, { name }) => sum + Number(modifiers[name] ?? 0), 0)

/** Exactly how many roles of each group a table needs, once these are among them. */
export function groupCounts(players: number, picked: readonly Pick<Role, 'name'>[]): GroupCounts {
  const table = peopleConfiguration[players]
  if (!table) return unknownTable
  const moved = modifierSum(picked)
  return { 1: table.minTownsmen - moved, 2: table.minOutsiders + moved, 3: table.minTalons, 4: table.minDemons }
}

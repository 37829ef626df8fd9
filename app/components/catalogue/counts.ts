import type { Role, RoleGroup } from '../../../protocol/endpoints/myCommon'

/** Groups whose roles are dealt. Travellers and fabled roles are no part of an edition's lists. */
export type DealtGroup = Exclude<RoleGroup, 5 | 6>
export const dealtGroups = [1, 2, 3, 4] as const satisfies DealtGroup[]
export type GroupCounts = Record<DealtGroup, number>

const row = (minTownsmen: number, minOutsiders: number, minTalons: number, minDemons = 1) => ({ minTownsmen, minOutsiders, minTalons, minDemons })

/** How many roles of each group play, by the number of players. */
export const peopleConfiguration: Record<number, ReturnType<typeof row>> = {
  5: row(3, 0, 1),
  6: row(3, 1, 1),
  7: row(5, 0, 1),
  8: row(5, 1, 1),
  9: row(5, 2, 1),
  10: row(7, 0, 2),
  11: row(7, 1, 2),
  12: row(7, 2, 2),
}
/** For a table that the rows above don't know. */
const unknownTable: GroupCounts = { 1: 7, 2: 2, 3: 2, 4: 1 }

/** Roles that turn townsfolk into outsiders, or the other way, and how many. */
export const modifiers: Readonly<Record<string, string>> = {
  男爵: '+2',
  教父: '+1',
  亡骨魔: '-1',
  方古: '+1',
  赶尸人: '-1',
  饕餮: '+1',
  穷奇: '+1',
}

const modifierSum = (roles: readonly Pick<Role, 'name'>[]) => roles.reduce((sum, { name }) => sum + Number(modifiers[name] ?? 0), 0)

/** Exactly how many roles of each group a table needs, once these are among them. */
export function groupCounts(players: number, picked: readonly Pick<Role, 'name'>[]): GroupCounts {
  const table = peopleConfiguration[players]
  if (!table) return unknownTable
  const moved = modifierSum(picked)
  return { 1: table.minTownsmen - moved, 2: table.minOutsiders + moved, 3: table.minTalons, 4: table.minDemons }
}

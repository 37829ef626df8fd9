import { type DealtGroup, dealtGroups, type GroupCounts, groupCounts, peopleConfiguration } from '@/components/catalogue/counts'
import { findRoles } from '@/components/catalogue/findRole'
import type { Role } from '../../../../protocol/endpoints/myCommon'

/** The set of roles for a game, as the storyteller puts it together: exact counts, which some of the roles move. */

type Known = Pick<Role, 'id' | 'name' | 'group'>
/** Role ids by group, the oldest pick first. */
export type Picks = Readonly<Record<DealtGroup, readonly number[]>>
export interface Table {
  players: number
  /** The roles of the edition. */
  roles: readonly Known[]
  /** A full group takes nobody else. */
  strict?: boolean
}
/** What came of a change: the new set, and the groups that had become too large for it and were cut back. */
export interface Change {
  picks: Picks
  cut: DealtGroup[]
}

export const noPicks: Picks = { 1: [], 2: [], 3: [], 4: [] }
export const titles: Record<DealtGroup, string> = { 1: '村民', 2: '外来者', 3: '爪牙', 4: '恶魔' }

export const idsOf = (picks: Picks) => dealtGroups.flatMap((group) => picks[group])
const rolesOf = (picks: Picks, { roles }: Table) => findRoles(roles, idsOf(picks))

export const limitsOf = (picks: Picks, table: Table): GroupCounts => groupCounts(table.players, rolesOf(picks, table))

/** Groups that hold more than they may keep their oldest picks. A role that goes can move the counts again. */
export function fitted(picks: Picks, table: Table): Change {
  const limits = limitsOf(picks, table)
  const over = dealtGroups.find((group) => picks[group].length > Math.max(0, limits[group]))
  if (!over) return { picks, cut: [] }
  const rest = fitted({ ...picks, [over]: picks[over].slice(0, Math.max(0, limits[over])) }, table)
  return { picks: rest.picks, cut: [over, ...rest.cut] }
}

/** Takes a role in, or out again. In a full group the oldest one gives way, unless the table is strict. Answers with the reason when the counts don't allow it. */
export function toggled(picks: Picks, { id, name, group }: Known, table: Table): Change | string {
  const [role, own] = [Number(id), group as DealtGroup]
  const held = picks[own]
  if (held.includes(role)) return fitted({ ...picks, [own]: held.filter((other) => other !== role) }, table)

  const isFull = held.length >= limitsOf(picks, table)[own]
  if (isFull && table.strict) return '已到达选择上限'
  const kept = isFull ? held.slice(1) : held
  const next = { ...picks, [own]: [...kept, role] }
  const limits = limitsOf(next, table)
  const negative = peopleConfiguration[table.players] && ([1, 2] as const).find((other) => limits[other] < 0)
  return negative ? `添加${name}会导致${titles[negative]}数量为负(${limits[negative]})，无法添加` : fitted(next, table)
}

/** A drawn set. Ids that the edition doesn't know are left out. */
export function drawn(ids: readonly number[], { roles }: Table): Picks {
  const found = findRoles(roles, ids)
  const of = (group: DealtGroup) => found.filter((role) => Number(role.group) === group).map(({ id }) => Number(id))
  return { 1: of(1), 2: of(2), 3: of(3), 4: of(4) }
}

/** Groups that don't hold exactly what the game needs. */
export function unfinished(picks: Picks, table: Table): DealtGroup[] {
  const limits = limitsOf(picks, table)
  return dealtGroups.filter((group) => picks[group].length !== limits[group])
}

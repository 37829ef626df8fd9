import { groupSizes } from '../../../protocol/games/drovask'
import { DEMON, groupNames, MINION, OUTSIDER, type RolePage, TOWNSFOLK } from '../../catalogue/roles'
import { shuffled } from '../chance'

/** How many roles of each group play. */
export interface Counts {
  [TOWNSFOLK]: number
  [OUTSIDER]: number
  [MINION]: number
  [DEMON]: number
}

/** How many of each group play before any role changes it. */
export function baseCounts(players: number): Counts | undefined {
  const [townsfolk, outsiders, minions, demons] = groupSizes[players] ?? []
  return townsfolk === undefined ? undefined : { [TOWNSFOLK]: townsfolk, [OUTSIDER]: outsiders!, [MINION]: minions!, [DEMON]: demons! }
}

export const groups = [TOWNSFOLK, OUTSIDER, MINION, DEMON] as const

/** How many of each group play beside these roles: some turn townsfolk into outsiders. */
export function countsFor(players: number, picked: RolePage[]): Counts | undefined {
  const base = baseCounts(players)
  const moved = picked.reduce((sum, { outsiders = 0 }) => sum + outsiders, 0)
  return base && { ...base, [TOWNSFOLK]: base[TOWNSFOLK] - moved, [OUTSIDER]: base[OUTSIDER] + moved }
}

const inGroup = (roles: RolePage[], group: number) => roles.filter((role) => role.group === group)

const groupsWhere = (players: number, roles: RolePage[], isWrong: (count: number, right: number) => boolean) => {
  const right = countsFor(players, roles)
  return groups.filter((group) => !right || isWrong(inGroup(roles, group).length, right[group])).map((group) => groupNames[group]!)
}
/** The groups that hold too many or too few roles for a game. */
export const wrongGroups = (players: number, picked: RolePage[]) => groupsWhere(players, picked, (count, right) => count !== right)
/** The groups of an edition that can't fill a table. There can always be more roles than play. */
export const smallGroups = (players: number, roles: RolePage[]) => groupsWhere(players, roles, (count, least) => count < least)

/** What is said where there is no such set. */
export const TOO_FEW_ROLES = '这个剧本的角色不够这么多人玩，请换一个剧本'
/** A set of roles that fits, the evil ones first as they decide about the rest. Nothing when these roles can't fill the table. Who is `held` is in it. */
export function draw(players: number, roles: RolePage[], random: () => number, held: RolePage[] = []): RolePage[] | undefined {
  const base = baseCounts(players)
  if (!base) return undefined
  const rest = roles.filter((role) => !held.includes(role))
  const take = (group: number, count: number) =>
    [...inGroup(held, group), ...shuffled(inGroup(rest, group), random)].slice(0, Math.max(0, count))
  for (let attempt = 0; attempt < 40; attempt++) {
    const evil = [...take(DEMON, base[DEMON]), ...take(MINION, base[MINION])]
    const right = countsFor(players, evil)!
    const picked = [...take(TOWNSFOLK, right[TOWNSFOLK]), ...take(OUTSIDER, right[OUTSIDER]), ...evil]
    if (!wrongGroups(players, picked).length && held.every((role) => picked.includes(role))) return picked
  }
  return undefined
}

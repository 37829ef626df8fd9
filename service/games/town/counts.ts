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

/** Before any role changes it. */
export function baseCounts(players: number): Counts | undefined {
  const [townsfolk, outsiders, minions, demons] = groupSizes[players] ?? []
  return townsfolk === undefined ? undefined : { [TOWNSFOLK]: townsfolk, [OUTSIDER]: outsiders!, [MINION]: minions!, [DEMON]: demons! }
}

export const groups = [TOWNSFOLK, OUTSIDER, MINION, DEMON] as const

/** What a set of roles has to look like. Some roles turn townsfolk into outsiders. */
export function countsFor(players: number, picked: RolePage[]): Counts | undefined {
  const base = baseCounts(players)
  const moved = picked.reduce((sum, { outsiders = 0 }) => sum + outsiders, 0)
  return base && { ...base, [TOWNSFOLK]: base[TOWNSFOLK] - moved, [OUTSIDER]: base[OUTSIDER] + moved }
}

const of = (roles: RolePage[], group: number) => roles.filter((role) => role.group === group)

/** The groups that hold too many or too few roles. */
export function wrongGroups(players: number, picked: RolePage[]): string[] {
  const right = countsFor(players, picked)
  return groups.filter((group) => of(picked, group).length !== right?.[group]).map((group) => groupNames[group]!)
}

/** A set of roles that fits, the evil ones first as they decide about the rest. Nothing when these roles can't fill the table. Who is `held` is in it. */
export function draw(players: number, roles: RolePage[], random: () => number, held: RolePage[] = []): RolePage[] | undefined {
  const base = baseCounts(players)
  if (!base) return undefined
  const rest = roles.filter((role) => !held.includes(role))
  const take = (group: number, count: number) => [...of(held, group), ...shuffled(of(rest, group), random)].slice(0, Math.max(0, count))
  for (let attempt = 0; attempt < 40; attempt++) {
    const evil = [...take(DEMON, base[DEMON]), ...take(MINION, base[MINION])]
    const right = countsFor(players, evil)!
    const picked = [...take(TOWNSFOLK, right[TOWNSFOLK]), ...take(OUTSIDER, right[OUTSIDER]), ...evil]
    if (!wrongGroups(players, picked).length && held.every((role) => picked.includes(role))) return picked
  }
  return undefined
}

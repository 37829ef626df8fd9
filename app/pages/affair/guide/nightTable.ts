import type { RoleTable } from '../../../../protocol/endpoints/myCommon'

type Entry = RoleTable['tableRoleConfig'][number]
type Night = 'actionOrder1' | 'actionOrder2'

/** Who wakes that night, in turn. Whoever has no place in the order sleeps. */
const wakes = (entries: readonly Entry[], night: Night) =>
  entries
    .filter((entry) => Number(entry[night]) > 0)
    .sort((one, other) => Number(one[night]) - Number(other[night]) || Number(one.roleId) - Number(other.roleId))

/** The first night and all later ones side by side. */
export function nightTable(entries: readonly Entry[] = []): { first?: Entry; later?: Entry }[] {
  const [first, later] = [wakes(entries, 'actionOrder1'), wakes(entries, 'actionOrder2')]
  return Array.from({ length: Math.max(first.length, later.length) }, (_, at) => ({ first: first[at], later: later[at] }))
}

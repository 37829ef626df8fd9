import { dealtGroups, groupCounts } from '@/components/catalogue/counts'
import type { NightOrderItem } from '@/components/catalogue/nightOrder'
import { camps } from '@/rooms/town/camps'
import type { Role } from '../../../protocol/endpoints/myCommon'

/** An edition as somebody puts it together: which roles can play, and who wakes when. */

/** A role as the editor keeps it. */
export type Picked = Pick<Role, 'id' | 'name' | 'image_small' | 'first_night_seq' | 'other_night_seq' | 'group' | 'role_type'>
export const MOST_ROLES = 36

export const reduced = ({ id, name, image_small, first_night_seq, other_night_seq, group, role_type }: Picked): Picked => ({
  id: Number(id),
  name,
  image_small,
  first_night_seq,
  other_night_seq,
  group,
  role_type,
})

const of = (roles: readonly Picked[], group: number) => roles.filter((role) => Number(role.group) === group)

/** Takes a role in, or out again. Answers with the reason when there is no room for it. */
export function toggled(roles: readonly Picked[], role: Picked): Picked[] | string {
  const rest = roles.filter(({ id }) => Number(id) !== Number(role.id))
  if (rest.length < roles.length) return rest
  return roles.length < MOST_ROLES ? [...roles, reduced(role)] : `最多配置${MOST_ROLES}个角色`
}

/** How many roles of each group a table still lacks. There can always be more roles than play. */
export function lacking(players: number, roles: readonly Picked[]) {
  const least = groupCounts(players, roles)
  return dealtGroups.map((group) => ({ group, count: least[group] - of(roles, group).length })).filter(({ count }) => count > 0)
}
export const inWords = (missing: ReturnType<typeof lacking>) =>
  missing.map(({ group, count }) => `${count}名${camps[group].name}`).join('、')

/** The roles group by group, and in each as they were chosen. */
export const inGroups = (roles: readonly Picked[]) => dealtGroups.flatMap((group) => of(roles, group))

/** The roles that wake in a night, in the order of the book. */
function order(roles: readonly Picked[], night: 'first_night_seq' | 'other_night_seq'): NightOrderItem[] {
  return roles
    .filter((role) => Number(role[night]))
    .sort((one, other) => Number(one[night]) - Number(other[night]) || Number(one.id) - Number(other.id))
}
export const nightOrders = (roles: readonly Picked[]) => ({
  first: order(roles, 'first_night_seq'),
  other: order(roles, 'other_night_seq'),
})

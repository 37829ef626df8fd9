import type { Edition, Role, RoleDetail } from '../../protocol/endpoints/myCommon'
import { wakingOrder } from '../../protocol/games/nights'
import { numbersIn } from '../api'
import { official, rolesOf } from './official'
import { type RolePage, roles } from './roles'
import { editionsWith } from './editions'

/** Roles as the phones keep them. */

/** A place in the night, counted from 1; 0 sleeps through. */
const turn = (order: readonly number[], id: number) => String(order.indexOf(id) + 1)

export function roleRecord(
  role: RolePage,
  first: readonly number[] = wakingOrder.first,
  later: readonly number[] = wakingOrder.later,
): Role {
  const { id, name, group, brief, skill, own } = role
  return {
    id,
    name,
    group,
    image: own?.image ?? `/card/${id}.svg`,
    image_small: own?.image ?? `/emblem/${id}.svg`,
    ability_s: brief,
    ability_l: skill,
    first_night_seq: turn(first, id),
    other_night_seq: turn(later, id),
    role_type: own ? 2 : 1,
    is_app_upload: own ? 1 : 0,
  }
}
/** A role by itself: an official one has its place in the order of the book, so that roles of several editions can be put in order; a player's only tells whether it wakes. */
export function bookRecord(role: RolePage): Role {
  if (!role.own) return roleRecord(role)
  const { first, later } = role.own.wakes
  return roleRecord(role, first ? [role.id] : [], later ? [role.id] : [])
}

/** The roles of an edition, each with its place in a night of this edition. */
export const roleRecords = (edition: Edition): Role[] =>
  rolesOf(edition).map((role) => roleRecord(role, numbersIn(edition.first_night_action_order), numbersIn(edition.other_night_action_order)))

/** A role's page in the book. */
export const roleDetail = (role: RolePage): RoleDetail => ({
  name: role.name,
  group: role.group,
  image: roleRecord(role).image,
  flavour_text: role.flavour,
  ability_l: role.skill,
  how_to_run: role.running,
  example: role.examples.map((text) => ({
    text,
    related: roles.filter(({ name }) => text.includes(`[[${name}]]`)).map(({ id, name, group }) => ({ id, name, group })),
  })),
  relation_edition: (role.own ? editionsWith(role.id) : official.filter((edition) => rolesOf(edition).includes(role))).map(
    ({ id, name, image }) => ({ id, name, image }),
  ),
  related_status: [...(role.marks ?? []), ...(role.own?.marks ?? []), ...(role.own?.allMarks ?? [])].map((name) => ({
    name,
    image_small: '',
    image: '',
  })),
})

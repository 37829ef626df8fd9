import type { Edition, Role } from '../../protocol/endpoints/myCommon'
import { FABLED, type RolePage, wakingOrder } from './roles'
import { rolesOf } from './editions'

/** Roles as the phones keep them. */

/** A place in the night, counted from 1; 0 sleeps through. */
const turn = (order: readonly number[], id: number) => String(order.indexOf(id) + 1)

export const pictureOf = ({ id, group }: Pick<RolePage, 'id' | 'group'>) => (group === FABLED ? 'fabled' : id)

export function roleRecord(role: RolePage, first: readonly number[] = wakingOrder.first, later: readonly number[] = wakingOrder.later): Role {
  const { id, name, group, brief, skill } = role
  return {
    id,
    name,
    group,
    image: `/card/${pictureOf(role)}.svg`,
    image_small: `/emblem/${pictureOf(role)}.svg`,
    ability_s: brief,
    ability_l: skill,
    first_night_seq: turn(first, id),
    other_night_seq: turn(later, id),
    role_type: 1,
    is_app_upload: 0,
  }
}

const numbers = (text: string) => text.split(',').map(Number)

export const roleRecords = (edition: Edition): Role[] =>
  rolesOf(edition).map((role) => roleRecord(role, numbers(edition.first_night_action_order), numbers(edition.other_night_action_order)))

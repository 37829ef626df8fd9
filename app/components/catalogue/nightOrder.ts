import type { Role } from '../../../protocol/endpoints/myCommon'
import { findRoles } from './findRole'

/** A role in the order of waking. */
export type NightOrderItem = Pick<Role, 'id' | 'name' | 'group'> &
  Partial<Pick<Role, 'image_small' | 'first_night_seq' | 'other_night_seq' | 'role_type'>>

/** How both lists stand when their sheet closes. */
export interface NightOrderResult {
  first_night_seq_list: readonly NightOrderItem[]
  other_night_seq_list: readonly NightOrderItem[]
  if_change_night_action_roles: boolean
  if_save: boolean
}

/** The roles that an order names by their ids; ids that the edition doesn't know are passed over. */
export const orderOf = (ids: string | undefined, roles: readonly Role[]): NightOrderItem[] => findRoles(roles, (ids ?? '').split(','))

export interface Drag {
  from: number
  /** How far the finger went down, in rows. */
  rows: number
}

/** Where the dragged row would land. */
export const landing = ({ from, rows }: Drag, length: number) => Math.min(length - 1, Math.max(0, Math.round(from + rows)))

/** How far a row makes way, in rows. The dragged one follows the finger. */
export function wayOf(index: number, drag: Drag | undefined, length: number) {
  if (!drag) return 0
  const { from, rows } = drag
  if (index === from) return rows
  const to = landing(drag, length)
  if (index > from && index <= to) return -1
  return index < from && index >= to ? 1 : 0
}

export function moved<T>(list: readonly T[], from: number, to: number): T[] {
  const rest = list.toSpliced(from, 1)
  return rest.toSpliced(to, 0, list[from]!)
}

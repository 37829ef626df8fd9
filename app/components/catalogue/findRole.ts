import type { Role } from '../../../protocol/endpoints/myCommon'

type Known = Pick<Role, 'id'>

/** The role with this id. Ids may come as numbers or as texts. */
export const findRole = <R extends Known>(roles: readonly R[], id: number | string | undefined) =>
  roles.find((role) => Number(role.id) === Number(id))

/** The roles with these ids, in their order. Ids that stand for none of them are passed over. */
export const findRoles = <R extends Known>(roles: readonly R[], ids: readonly (number | string | undefined)[]) =>
  ids.flatMap((id) => findRole(roles, id) ?? [])

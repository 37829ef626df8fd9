/*
 * Checks that nightTable sorts each night on its own and then pairs the two row by row.
 */
import { expect, it } from 'vitest'
import type { RoleTable } from '../../../../protocol/endpoints/myCommon'
import { nightTable } from './nightTable'

const role = (roleId: number, actionOrder1: string, actionOrder2: string) =>
  ({ roleId, actionOrder1, actionOrder2 }) as RoleTable['tableRoleConfig'][number]

it('the nights stand side by side, equal places by the number of the role', () => {
  // Roles 4 and 5 tie at 2, so the lower number goes first; 10 comes after 2 as a number, and both
  // an empty place and 0 mean sleep.
  const table = nightTable([role(9, '10', ''), role(5, '2', '3'), role(4, '2', '0'), role(7, '0', '1')])
  expect(table.map(({ first, later }) => [first?.roleId, later?.roleId])).toEqual([
    [4, 7],
    [5, 5],
    [9, undefined],
  ])
  expect(nightTable()).toEqual([])
})

import { expect, it } from 'vitest'
import type { Role } from '../../../protocol/endpoints/myCommon'
import { landing, moved, orderOf, wayOf } from './nightOrder'

const roles = [1, 3, 15].map((id) => ({ id, name: `角色${id}` }) as Role)

it('the order names roles of the edition and passes over others', () => {
  expect(orderOf('15,99,3', roles).map(({ id }) => id)).toEqual([15, 3])
  expect(orderOf('', roles)).toEqual([])
})

it.each([
  ['less than half a row changes nothing', 1, 0.4, [0, 0.4, 0, 0], 'abcd'],
  ['down two rows', 0, 1.6, [1.6, -1, -1, 0], 'bcad'],
  ['up one row', 2, -1.2, [0, 1, -1.2, 0], 'acbd'],
  ['far past the end', 1, 40, [0, 40, -1, -1], 'acdb'],
  ['far past the top', 3, -40, [1, 1, 1, -40], 'dabc'],
])('dragging %s', (_how, from, rows, ways, order) => {
  const list = [...'abcd']
  expect(list.map((_row, index) => wayOf(index, { from, rows }, 4))).toEqual(ways)
  expect(moved(list, from, landing({ from, rows }, 4)).join('')).toBe(order)
})

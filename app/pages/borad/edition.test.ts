/*
 * Checks the rules for putting an edition together: what a table lacks, how roles go in and out,
 * and who wakes when. The helpers role and cast draw fresh numbers from the shared counter last,
 * so roles made without an id of their own never collide with each other.
 */
import { expect, it } from 'vitest'
import { inWords, lacking, nightOrders, type Picked, toggled } from './edition'

let last = 0
/**
 * The one seq is used for both nights, and its default of 0 makes a role that sleeps.
 */
const role = (group: number, name = '', seq = '0', id = ++last) =>
  ({ id, name, group, first_night_seq: seq, other_night_seq: seq }) as Picked
/**
 * The position of a count is its group: cast(5, 1, 1, 1) makes five roles of group 1 and one each
 * of groups 2, 3 and 4.
 */
const cast = (...counts: number[]) => counts.flatMap((count, at) => Array.from({ length: count }, () => role(at + 1)))

it.each<[string, number, Picked[], string]>([
  ['nobody', 5, [], '3名镇民、1名爪牙、1名恶魔'],
  ['just enough', 8, cast(5, 1, 1, 1), ''],
  ['more than enough', 8, cast(9, 4, 3, 2), ''],
  ['a baron, who brings outsiders', 9, [...cast(3, 3, 0, 1), role(3, '男爵')], '1名外来者'],
  ['one who takes an outsider away', 5, [...cast(3, 0, 0, 1), role(3, '亡骨魔')], '1名镇民'],
])('tells what a table lacks with %s', (_what, players, roles, missing) => expect(inWords(lacking(players, roles))).toBe(missing))

it('holds each role once and 36 at most', () => {
  const [one, full] = [role(1), cast(36)]
  // The same number given as text still counts as the same role, so the second call takes it out.
  expect(toggled(toggled([], one) as Picked[], { ...one, id: String(one.id) as never })).toEqual([])
  expect(toggled(full, one)).toBe('最多配置36个角色')
  // A role can be taken out even when the edition is full.
  expect(toggled(full, full[3]!)).toHaveLength(35)
})

it('wakes roles in the order of the book, and of their numbers where that is the same', () => {
  const [late, sleeper, second, first] = [role(1, '', '5'), role(1), role(2, '', '1', 902), role(3, '', '1', 901)]
  expect(nightOrders([late, sleeper, second, first]).first).toEqual([first, second, late])
})

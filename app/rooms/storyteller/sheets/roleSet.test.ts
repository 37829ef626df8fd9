/*
 * Checks the arithmetic of the storyteller's role set: how many roles each group needs, what a tap
 * adds or pushes out, and when a change is refused. A small edition of fifteen roles stands in for
 * a real one, and the helpers build tables, picks and runs of taps from it. Role 2 matters most,
 * as it trades townsfolk for outsiders and so makes other groups too large or too small.
 */
import { expect, it } from 'vitest'
import { type Change, drawn, limitsOf, noPicks, type Picks, titles, toggled, unfinished } from './roleSet'

const named = (group: 1 | 2 | 3 | 4, ...names: [number, string][]) => names.map(([id, name]) => ({ id, name, group }))
const roles = [
  ...named(1, [10, '洗衣妇'], [11, '图书管理员'], [12, '调查员'], [13, '厨师'], [14, '共情者'], [15, '占卜师']),
  ...named(2, [6, '酒鬼'], [7, '管家'], [8, '陌客'], [9, '圣徒']),
  ...named(3, [2, '男爵'], [3, '投毒者']),
  ...named(4, [1, '小恶魔'], [30, '亡骨魔'], [31, '方古']),
]
const at = (players: number) => ({ players, roles })
const picks = (some: Partial<Picks>): Picks => ({ ...noPicks, ...some })
/**
 * Feeds each tap the picks left by the one before. The cut that comes back is that of the last tap
 * alone, and a refusal throws.
 */
const tap = (held: Picks, players: number, ...ids: number[]) =>
  ids.reduce<Change>(
    (change, id) => {
      const next = toggled(
        change.picks,
        roles.find((role) => role.id === id)!,
        at(players),
      )
      if (typeof next === 'string') throw new Error(next)
      return next
    },
    { picks: held, cut: [] },
  )

// Counts are in group order. For 8 players role 2 turns 5, 1 into 3, 3; adding role 30 takes one
// outsider back, giving 4, 2.
it.each([
  [8, [], [5, 1, 1, 1]],
  [8, [2], [3, 3, 1, 1]],
  [12, [30], [8, 1, 2, 1]],
  [8, [2, 30], [4, 2, 1, 1]],
  [3, [2], [7, 2, 2, 1]],
])('%i players with %j need %j', (players, ids, counts) => {
  expect(Object.values(limitsOf(drawn(ids, at(players)), at(players)))).toEqual(counts)
})

it('a role that moves the counts cuts back the group that has become too large', () => {
  // Role 2 lowers the townsfolk from 5 to 3. Cutting back keeps the oldest picks, so 13 and 14 go.
  const { picks: left, cut } = tap(picks({ 1: [10, 11, 12, 13, 14] }), 8, 2)
  expect([left[1], left[3], cut.map((group) => titles[group])]).toEqual([[10, 11, 12], [2], ['村民']])
})

it('and when it goes again, its outsiders go too', () => {
  // With role 2 three outsiders fit. Without it the limit is 1 again, and 7, the oldest, stays.
  const full = tap(noPicks, 8, 2, 7, 8, 9).picks
  expect(tap(full, 8, 2)).toEqual({ picks: picks({ 2: [7] }), cut: [2] })
})

it('in a full group the oldest pick gives way', () => {
  // Adding to a full group works the other way round from a cut: the oldest leaves and the newest
  // stays.
  expect(tap(noPicks, 8, 1, 31).picks[4]).toEqual([31])
  expect(tap(noPicks, 9, 7, 8, 9).picks[2]).toEqual([8, 9])
  expect(toggled(picks({ 4: [1] }), { id: 31, name: '另一名恶魔', group: 4 }, { ...at(8), strict: true })).toBe('已到达选择上限')
})

it('a role that would leave less than nobody is refused, and nothing changes', () => {
  // Five players need no outsiders and role 30 takes one away: 0 - 1 = -1.
  expect(
    toggled(
      picks({ 4: [1] }),
      roles.find(({ name }) => name === '亡骨魔')!,
      at(5),
    ),
  ).toBe('添加亡骨魔会导致外来者数量为负(-1)，无法添加')
})

it('a drawn set keeps what the edition knows, and a complete one is finished', () => {
  // No role here has the id 99, so it is dropped.
  const set = drawn([2, 1, 99, 10, 11, 12, 6, 7, 8], at(8))
  expect(set).toEqual({ 1: [10, 11, 12], 2: [6, 7, 8], 3: [2], 4: [1] })
  expect(unfinished(set, at(8))).toEqual([])
  // Role 3 moves no counts, so 8 players need 5 townsfolk and 1 outsider; the set has 3 and 0.
  expect(unfinished(picks({ 1: [10, 11, 12], 3: [3], 4: [1] }), at(8)).map((group) => titles[group])).toEqual(['村民', '外来者'])
})

/*
 * Checks how fromTask turns differently named reward fields into one list of tiles, and how
 * fromEntry reads a time as days.
 */
import { expect, it } from 'vitest'
import type { Rewarded } from '../../../protocol/rewards'
import { fromEntry, fromTask } from './read'

// In the second row the list wins, so the 9 diamonds beside it are ignored, and a gift without
// name or count becomes one 礼物.
it.each<[Rewarded, unknown[]]>([
  [
    { rewardList: [{ reward_type: 1, reward_count: 20 }, { reward_charm: 5 }] },
    [
      ['钻石', 20],
      ['魅力', 5],
    ],
  ],
  [
    { rewardList: [{ reward_charm: 2, reward_type: 3, reward_thumb: '/gift/kiss.svg' }], rewardDiamonds: 9 },
    [
      ['魅力', 2],
      ['礼物', 1],
    ],
  ],
  [{ rewardList: [{ reward_type: 3, reward_name: '棒棒糖', reward_count: 2 }] }, [['棒棒糖', 2]]],
  [
    { rewardList: [], rewardDiamonds: 10, reward_type: '3' as never },
    [
      ['钻石', 10],
      ['礼物', 1],
    ],
  ],
  [{}, []],
])('reads what %o brings', (task, shown) => {
  expect(fromTask(task).map(({ name, count }) => [name, count])).toEqual(shown)
})

// 永久 becomes 0, which means for good, while undefined means that no days are told.
it.each([
  [7, 7],
  ['7', 7],
  ['永久', 0],
  ['', undefined],
])('tells days from things for good and things that are used up: %s', (time, days) => {
  expect(fromEntry({ name: '', relation_thumb: '', relation_time: time }).days).toBe(days)
})

/** The lucky wheel: what a ticket costs, what it can win, and when luck bursts. */

/** Diamonds for one ticket, which also brings one point of luck. */
export const TICKET = 100
/** Points that start a burst, and the seconds that it lasts. */
export const BURST_POINTS = 300
export const BURST_SECONDS = 180
/** How much likelier the burst makes one of the best prizes. */
export const BURST_LUCK = 5

export interface WheelPrize {
  /** What replies name it by. */
  id: number
  /** How many sixths of a turn, clockwise, bring it under the pointer. */
  slot: number
  gift: string
  name: string
  /** Of a hundred tickets, how many win it. */
  chance: number
}

/** Best first. */
export const wheelPrizes: readonly WheelPrize[] = [
  { id: 1, slot: 0, gift: 'castle', name: '城堡', chance: 1 },
  { id: 2, slot: 1, gift: 'whale', name: '鲸落', chance: 3 },
  { id: 3, slot: 2, gift: 'crown', name: '王冠', chance: 8 },
  { id: 4, slot: 4, gift: 'boat', name: '月亮船', chance: 16 },
  { id: 5, slot: 5, gift: 'wish', name: '心愿', chance: 26 },
  { id: 6, slot: 3, gift: 'ring', name: '钻戒', chance: 46 },
]

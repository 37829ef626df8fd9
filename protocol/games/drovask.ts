import { STARTING, WAITING } from './phases'

/** Drovask as app and service know it: the storyteller's phases, who wins, how many of each group play. */

export const phase = {
  waiting: WAITING,
  starting: STARTING,
  /** The storyteller chooses the roles. */
  casting: 3000,
  roles: 4000,
  day: 7000,
  nominating: 10_000,
  accusing: 10_500,
  defending: 11_000,
  voting: 12_000,
  executing: 13_000,
  night: 14_000,
  over: 15_000,
} as const

/** The name of a round, such as "第1晚". Rounds count half days: odd ones are nights, and the first night comes before the second day. */
export const roundTitle = (round: number) => (round % 2 ? `第${(round + 1) / 2}晚` : `第${round / 2 + 1}天`)

export const EVIL_WON = 1
export const GOOD_WON = 2
export const NOBODY_WON = 3

/** The private rooms of the town, from number 1 on, and how many players fit into each. The storyteller needs no place. */
export const privateRooms = [
  { name: '酒馆', places: 2 },
  { name: '厨房', places: 2 },
  { name: '大教堂', places: 4 },
  { name: '红磨坊', places: 4 },
  { name: '小树屋', places: 4 },
  { name: '图书馆', places: 4 },
] as const

/** How many townsfolk, outsiders, minions and demons play, by the number of players, before any role changes it. */
export const groupSizes: Readonly<Record<number, readonly [townsfolk: number, outsiders: number, minions: number, demons: number]>> = {
  4: [3, 0, 0, 1],
  5: [3, 0, 1, 1],
  6: [3, 1, 1, 1],
  7: [5, 0, 1, 1],
  8: [5, 1, 1, 1],
  9: [5, 2, 1, 1],
  10: [7, 0, 2, 1],
  11: [7, 1, 2, 1],
  12: [7, 2, 2, 1],
}

/** Roles that turn townsfolk into outsiders, or the other way, and how many. */
export const modifiers: Readonly<Record<string, string>> = {
  男爵: '+2',
  教父: '+1',
  亡骨魔: '-1',
  方古: '+1',
  赶尸人: '-1',
  饕餮: '+1',
  穷奇: '+1',
}

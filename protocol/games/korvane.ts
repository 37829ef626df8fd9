import { STARTING, WAITING } from './phases'

/** Korvane as app and service know it: phases, roles, how many sit on each side and go on each mission. */

export const phase = {
  waiting: WAITING,
  starting: STARTING,
  /** Some roles are sold before the cards are dealt. */
  grab: 2000,
  cards: 4000,
  team: 6000,
  sword: 6500,
  speeches: 7000,
  confirm: 8000,
  confirmSword: 8500,
  vote: 9000,
  voted: 10_000,
  mission: 11_000,
  cut: 11_400,
  done: 12_000,
  check: 13_000,
  checked: 14_000,
  /** The evil side speaks about who the seer may be. */
  plot: 16_000,
  attack: 17_000,
  attacked: 18_000,
  over: 19_000,
} as const

export const SEER = 1
export const BOSS = 2
export const KNIGHT = 3
export const ENCHANTRESS = 4
export const ASSASSIN = 5
export const LONER = 6
export const MINION = 7
export const SERVANT = 8
/** The two who may change sides. */
export const GOOD_LANCELOT = 12
export const EVIL_LANCELOT = 13

export interface Role {
  name: string
  /** Where there is little room, such as on a seat. */
  short?: string
  evil: boolean
}

export const roles: Readonly<Record<number, Role>> = {
  [SEER]: { name: '梅林', evil: false },
  [BOSS]: { name: '黑老大', evil: true },
  [KNIGHT]: { name: '派西维尔', evil: false },
  [ENCHANTRESS]: { name: '莫甘娜', evil: true },
  [ASSASSIN]: { name: '刺客', evil: true },
  [LONER]: { name: '奥伯伦', evil: true },
  [MINION]: { name: '爪牙', evil: true },
  [SERVANT]: { name: '忠臣', evil: false },
  [GOOD_LANCELOT]: { name: '好兰斯洛特', short: '好兰', evil: false },
  [EVIL_LANCELOT]: { name: '坏兰斯洛特', short: '坏兰', evil: true },
}

const pictures: Readonly<Record<number, string>> = { [GOOD_LANCELOT]: 'krv-9', [EVIL_LANCELOT]: 'krv-10' }
/** The whole scene of a role, and its small sign. */
export const cardOf = (role: number) => `/card/${pictures[role] ?? `krv-${role}`}.svg`
export const emblemOf = (role: number) => `/emblem/${pictures[role] ?? `krv-${role}`}.svg`

/** What a seat may show in place of a role, to those who know only so much. */
export const hint = { good: 9, evil: 10, seerOrEnchantress: 11 } as const

/** How many of the players are evil, by how many there are. */
export const evilPlayers: Readonly<Record<number, number>> = { 5: 2, 6: 2, 7: 3, 8: 3, 9: 3, 10: 4 }

/** How many go on each of the five missions. */
export const teamSizes: Readonly<Record<number, readonly number[]>> = {
  5: [2, 3, 2, 3, 3],
  6: [2, 3, 4, 3, 4],
  7: [2, 3, 3, 4, 4],
  8: [3, 4, 4, 5, 5],
  9: [3, 4, 4, 5, 5],
  10: [3, 4, 4, 5, 5],
}

/** From so many players on, the fourth mission fails only with two cards against it. */
export const PROTECTED_FROM = 7
export const PROTECTED_MISSION = 4

/** Who joins 刺客 and 莫甘娜, unless the host chose others. */
export const extraEvil: Readonly<Record<number, string>> = { 5: '', 6: '', 7: '6', 8: '7', 9: '2', 10: '2,6' }

/** Who is evil where two may change sides. */
export const lancelotEvil: Readonly<Record<number, readonly number[]>> = {
  8: [EVIL_LANCELOT, ENCHANTRESS, BOSS],
  9: [EVIL_LANCELOT, BOSS, ENCHANTRESS],
  10: [EVIL_LANCELOT, BOSS, ENCHANTRESS, LONER],
}

/** A mission has five captains at most; the last team has to be accepted. */
export const MOST_TEAMS = 5

/** 1 good won, 0 evil won, 3 nobody. */
export const GOOD_WON = 1
export const EVIL_WON = 0

/** How it came to that. */
export const reason = { attackFailed: 1, missionsFailed: 2, teamsRefused: 3, seerFound: 4, earlyAttackFailed: 5 } as const

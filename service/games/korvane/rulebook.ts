import {
  ASSASSIN,
  BOSS,
  ENCHANTRESS,
  EVIL_LANCELOT,
  evilPlayers,
  extraEvil,
  GOOD_LANCELOT,
  hint,
  KNIGHT,
  lancelotEvil,
  LONER,
  MINION,
  PROTECTED_FROM,
  PROTECTED_MISSION,
  SEER,
  SERVANT,
} from '../../../protocol/games/korvane'
import { numbersIn } from '../../api'
import { readFields } from '../../json'

/** Who plays at a table, who sees whom, what a mission bears, and what things cost. */

/** How a room plays. */
export interface Variant {
  /** How people speak: one after another, all at once in writing, or round a real table. Running games on the disk know it by this name. */
  talk: 'turns' | 'text' | 'table'
  /** The captain hands a sword to somebody on the team, who may turn another's mission card. */
  sword?: true
  /** Two of the players may change sides between the missions. */
  lancelots?: true
}

/** What somebody knows of others when the cards are dealt: each as who they are, or only a hint. */
interface Sight {
  sees: number[]
  as?: number
}

const comrades: Sight = { sees: [BOSS, ENCHANTRESS, ASSASSIN, MINION, EVIL_LANCELOT] }

export const sights: Readonly<Record<number, Sight>> = {
  [SEER]: { sees: [ENCHANTRESS, ASSASSIN, LONER, MINION, EVIL_LANCELOT], as: hint.evil },
  [KNIGHT]: { sees: [SEER, ENCHANTRESS], as: hint.seerOrEnchantress },
  [BOSS]: comrades,
  [ENCHANTRESS]: comrades,
  [ASSASSIN]: comrades,
  [MINION]: comrades,
}

/** The host's choice of evil roles beside the two that always play, if it fits. */
function chosenEvil(players: number, roleData = ''): number[] {
  const chosen = numbersIn(String(readFields(roleData)[players] ?? ''))
  const fits =
    chosen.length === evilPlayers[players]! - 2 &&
    new Set(chosen).size === chosen.length &&
    chosen.every((role) => [BOSS, LONER, MINION].includes(role))
  return fits ? chosen : numbersIn(extraEvil[players])
}

export function lineUp(players: number, { lancelots }: Variant, roleData?: string): number[] {
  const evil = lancelots ? [GOOD_LANCELOT, ...lancelotEvil[players]!] : [ASSASSIN, ENCHANTRESS, ...chosenEvil(players, roleData)]
  const special = [SEER, KNIGHT, ...evil]
  return [...special, ...Array<number>(players - special.length).fill(SERVANT)]
}

/** How many cards against it a mission can't bear. */
export const cardsToFail = (players: number, mission: number) => (players >= PROTECTED_FROM && mission === PROTECTED_MISSION ? 2 : 1)

/** Whether a goddess plays: only beside somebody whom not even the seer can see. */
export const hasGoddess = (line: number[]) => line.includes(BOSS)
/** The missions after which she looks at a card. */
export const missionsWithCheck = [2, 3, 4]

/** What is offered before the deal, in diamonds. */
export const prices: Readonly<Record<number, number>> = { [SEER]: 100, [ASSASSIN]: 100, [ENCHANTRESS]: 80, [KNIGHT]: 80 }
/** What whoever isn't the assassin pays for naming the seer too. */
export const ATTACK_PRICE = 50

/** More time to speak: the fuller the table, the more. */
export const EXTRA_TIME_PRICE = 200
export const extraTime = (players: number) => (players < 7 ? 30 : 40)

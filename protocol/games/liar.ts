import type { Card } from '../status'
import { STARTING, WAITING } from './phases'

/** The liar's cards as app and service know them. */

export const phase = {
  waiting: WAITING,
  starting: STARTING,
  /** A round begins: its lucky card is turned up, then everybody gets a hand. */
  luck: 2000,
  deal: 3000,
  turns: 4000,
  /** Somebody doubts the last play, and it is turned over. */
  challenge: 5000,
  verdict: 5200,
  /** Who was wrong takes a luck challenge. */
  shot: 6000,
  outcome: 7000,
  over: 8000,
} as const

export type Luck = Exclude<Card, 'Joker'>
export const lucks: readonly Luck[] = ['Q', 'K', 'A']
export const isLucky = (card: Card, luck: Card) => card === luck || card === 'Joker'

const six = <T>(card: T): T[] => Array.from({ length: 6 }, () => card)
export const deck: readonly Card[] = [...lucks.flatMap(six), 'Joker', 'Joker']
/** How many of them are lucky, whatever the lucky card. */
export const LUCKY = 8
export const HAND = 5
/** How many cards can be played at a time. */
export const MOST = 3
/** Luck challenges of each player in a game. One of them is bad. */
export const CHANCES = 4
/** How long the five cards of one player take to be dealt. */
export const DEAL_SECONDS = 1.2

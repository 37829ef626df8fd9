import { isLucky, type Luck } from '../../../protocol/games/liar'
import type { Card } from '../../../protocol/status'
import type { GameState } from '../game'
import type { Story } from '../record'

export interface Play {
  seat: number
  cards: Card[]
}

/** Somebody doubts the last play. Whoever was wrong takes a luck challenge, which hits or not. */
export interface Challenge {
  by: number
  loser: number
  hit?: boolean
}

/** A table of liars. */
export interface Liar extends GameState {
  seed: number
  luck: Luck
  /** By seat, also of those who are out. */
  hands: Record<number, Card[]>
  /** Luck challenges taken, by seat. */
  shots: Record<number, number>
  /** Who is out, in that order. */
  out: number[]
  /** Whose turn it is. */
  turn: number
  /** Who let their last turns pass, once for each. Twice, and they may have gone: nobody waits as long for them again. */
  idle?: number[]
  /** What was played in this round, oldest first. */
  plays: Play[]
  challenge?: Challenge
  story: Story
}

export const seatsOf = ({ hands }: Liar) => Object.keys(hands).map(Number)
export const living = (state: Liar) => seatsOf(state).filter((seat) => !state.out.includes(seat))

/** Who holds cards, from the seat after this one around the table; last of all the seat itself. */
export function holding(state: Liar, after: number): number[] {
  const seats = living(state).filter((seat) => state.hands[seat]!.length)
  return [...seats.filter((seat) => seat > after), ...seats.filter((seat) => seat <= after)]
}

/** Whether somebody can play a card now. Who is alone with cards has nobody left to lie to, and can only doubt. */
export const mayPlay = (state: Liar) => holding(state, state.turn).length > 1

/** Whether the last play was a lie. */
export const isBluff = ({ plays, luck }: Liar) => plays.at(-1)!.cards.some((card) => !isLucky(card, luck))

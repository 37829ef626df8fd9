import type { VoteRecord } from '../../../protocol/status'
import { isEvil, roleOf } from '../../catalogue/roles'
import type { NewLine } from '../../rooms/room'
import type { Phase } from '../game'

/** One player of the story. What a night does to them shows by day. */
export interface Player {
  role: number
  /** What the player believes to be; differs for the drunk alone. */
  shown: number
  /** The rounds in which the player died and was executed. */
  died?: number
  executed?: number
  /** The living vote as they like, the dead once more. */
  hasVote: boolean
  /** Today: has nominated, and has been nominated. */
  nominated?: boolean
  accused?: boolean
}

export interface Dravel extends Phase {
  /** What chance in this story goes by, from 0 up to 1. */
  seed: number
  /** By seat number. */
  players: Record<number, Player>
  /** The newest nomination of today. */
  nomination?: { from: number; to: number }
  votes: VoteRecord[]
  /** Who whispers in which private room of the day; the first one is number 1. */
  rooms: number[][]
  /** What happened, secrets included, for whoever reads it afterwards. */
  story: { round: number; text: string }[]
  /** 1 evil won, 2 good won, 3 nobody. */
  result?: number
}

/** The storyteller's seat. */
export const STORYTELLER = 15

export const isNight = ({ round }: Phase) => round % 2 === 1
export const isAlive = ({ died }: Player) => died === undefined
export const isBad = ({ role }: Player) => {
  const page = roleOf(role)
  return Boolean(page && isEvil(page.group))
}

export const seatsOf = ({ players }: Dravel) => Object.keys(players).map(Number)
export const living = (state: Dravel) => seatsOf(state).filter((seat) => isAlive(state.players[seat]!))

/** How players name a seat. */
export const called = (seat: number) => `${seat + 1}号`
export const nameOf = (role: number) => roleOf(role)?.name ?? ''

export const roundTitle = (round: number) => (round % 2 ? `第${(round + 1) / 2}晚` : `第${round / 2 + 1}天`)

export const withPlayer = (state: Dravel, seat: number, change: Partial<Player>): Dravel => ({
  ...state,
  players: { ...state.players, [seat]: { ...state.players[seat]!, ...change } },
})

/** Notes something for the end of the game. */
export const keep = (state: Dravel, text: string): Dravel => ({ ...state, story: [...state.story, { round: state.round, text }] })

export const tell = (state: Dravel, line: NewLine): Dravel => ({ ...state, news: [...(state.news ?? []), line] })

/** Tells it to everybody at once, and notes it. */
export const announce = (state: Dravel, content: string) => tell(keep(state, content), { mType: 1, content })

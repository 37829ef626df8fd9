import type { AccountId, RoomMessage } from '../../protocol/records'
import type { RoomTypeCode } from '../../protocol/rooms'
import type { GameState } from '../games/game'
import type { Line } from '../games/record'

/** What a room is, as plain data. */

/** Somebody in a room: on a seat, leading it from seat 15, or watching from -1. */
export interface Person {
  uId: AccountId
  robot: boolean
  seat: number
  ready: boolean
  /** Who came first follows the host. */
  since: number
  /** When the phone was last heard of, and whether that is so long ago that the others see it. */
  seen: number
  offline: boolean
  /** On the disk alone: how long nothing had been heard of somebody who was offline. */
  silent?: number
  /** How long this player has been offline in this game, as the others saw it, in milliseconds. */
  away?: number
  /** Was gone for minutes on end while still in the game. */
  wasMissed?: boolean
  /** The host took the word from this player. */
  muted: boolean
  /** Asked for a seat in another room while watching: its number, 0 until there is one. */
  seeks?: number
  /** Tries the game out, and asked to see who is who. */
  seesRoles?: boolean
}

/** One game of a room, from its waiting phase to its result. */
export interface Round {
  gId: number
  state: GameState
  people: Person[]
  record: Line[]
}

/** A gift or a comment. The people are drawn when somebody reads it. */
export interface FeedItem extends RoomMessage {
  from: AccountId
  to?: AccountId
  /** What else belongs to a gift or a comment. */
  more?: object
  /** When and from which seat a comment came: robots hear it like anything else that is said in a game. */
  said?: { gId: number; publicSeqId: number; mRound: number }
}

export interface Room {
  zId: number
  kind: RoomTypeCode
  host: AccountId
  /** How many robots like to be here; they keep the room open. Any other closes when the last person has gone. */
  lively: number
  private: boolean
  /** How many play the next game. */
  size: number
  /** When a friend was last asked to come, or the room was opened for some: the next game waits a little for them. */
  asked?: number
  /** What the room played before its host chose something else. */
  before?: Pick<Room, 'kind' | 'size'>
  background: number
  notice: string
  /** What else the host chose for the game, by name. */
  options: Record<string, string>
  round: Round
  /** The game before, for those who have not moved on yet. */
  last?: Round
  /** The ids of some before that: a phone that slept and a list that is old name the room by them. */
  earlier: number[]
  feed: FeedItem[]
  lastMId: number
  /** Why somebody is no longer here. */
  removed: Record<AccountId, number>
  /** Rises with every change, also with secret ones: no viewer is told this number. */
  version: number
  /** The version in which anything beside the game last changed: who is there, or what was chosen. */
  around: number
}

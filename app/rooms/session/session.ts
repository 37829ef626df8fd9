import type { RoomMessage, Seat, SeatEntry } from '../../../protocol/records'
import type { RoomRoute } from '../../../protocol/rooms'
import type { GameOver, PublicLine, RoomStatus, VoteLine } from '../../../protocol/status'
import type { RoomGame } from '../game'

type Extra<Line extends RoomMessage> = Partial<Omit<Line, keyof RoomMessage>>
/** A line of the game's record; what it holds beside the text depends on its type. */
export interface ProcessLine extends Partial<RoomMessage>, Extra<PublicLine>, Extra<VoteLine> {
  /** At the end of a game: who was who, and what happened in each round. */
  identity_list?: { string: string; color: string }[]
  stream_list?: { round: number; string: string }[]
}

/** The lines of the record that are new, oldest first. */
export const newLines = <Line extends RoomMessage>(lines: Line[], lastSeen: number) =>
  lines.filter(({ mId }) => mId > lastSeen).toReversed()

/** What a room fills while the player is in it, and leaving empties. Everything else that a room shows is read from its status. */
export const emptyRoom = () => ({
  /** The open room page; empty outside. */
  gameName: '' as RoomRoute | '',
  /** The game of that page. */
  played: undefined as RoomGame | undefined,
  /** The newest that the service said. */
  status: undefined as RoomStatus | undefined,
  /** Its version; 0 asks for all of it again. */
  version: 0,
  /** It belongs to this game, not to the one before. */
  firstRequest: false,
  /** How the last game ended, until the next one begins. */
  result: undefined as GameOver | undefined,
  /** The record, of which each status brings the newest lines. */
  record: [] as ProcessLine[],
  lastGameMsgId: 0,
  /** Came to play and found no seat: the next game may have one. */
  wantsSeat: false,
})

/** Kept on this phone for one room. */
export interface RoomRecord {
  callVolume: number
  soundEffectVolume: number
  /** Players that this phone doesn't want to hear. */
  userMuteMap?: Record<number, boolean>
}
export const newRoomRecord: RoomRecord = { callVolume: 100, soundEffectVolume: 100 }

/** Kept on this phone for one game: how many free comments it still has, and what the player noted about others, by public number. */
export interface GameRecord {
  [gameId: `${number}`]: { freeDanmuCount: number }
  userRoleMark?: Record<number, number | ''>
  userStateTags?: Record<number, Record<number, 0 | 1>>
  userMarkTags?: Record<number, { id: number; name: string; image: string }[]>
}

export const isTaken = (seat: Seat | undefined): seat is SeatEntry => seat?.isEmpty === 0

/** The player on a seat of the table, by its number. Nobody's seat is an empty text. */
export function playerAt(seats: readonly Seat[], seat: number | '' | undefined): SeatEntry | undefined {
  const found = typeof seat === 'number' ? seats[seat] : undefined
  return isTaken(found) ? found : undefined
}

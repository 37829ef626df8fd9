import type { RoomRoute } from '../../../protocol/rooms'
import type { GameOver, RoomStatus } from '../../../protocol/status'
import type { RoomGame } from '../game'
import type { ProcessLine } from './record'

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

import type { RoomTypeCode } from '../../protocol/rooms'
import type { Game } from './game'

/** The games that can be played, by kind of room. The other rooms are open for sitting together and talking. */
export const games: Partial<Record<RoomTypeCode, Game>> = {}

import type { RoomTypeCode } from '../../protocol/rooms'
import { games } from '.'
import type { View } from './game'
import { idle as korvane } from './korvane/view'

/** The kinds of room whose games are still to come. */
const rest: Partial<Record<RoomTypeCode, View>> = {
  '0_2': korvane,
  '0_3': korvane,
  '1_1': korvane,
}

/** What the status of a room tells while no game runs in it. */
export const idleView = (kind: RoomTypeCode): View => games[kind]?.idle ?? rest[kind] ?? { game: { statusData: {} } }

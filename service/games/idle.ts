import type { RoomTypeCode } from '../../protocol/rooms'
import type { CasualStatus, GameState, RoomStatus } from '../../protocol/status'
import { games } from '.'
import type { View } from './game'
import { idle as korvane } from './korvane/view'

/** What this kind of room tells beside the common part of every status. */
type Idle<Status extends RoomStatus> = {
  game: Omit<Status['game'], Exclude<keyof GameState, 'statusData'>>
  more: Omit<Status, keyof RoomStatus | 'storyPlayer' | 'roleConfig'>
}

const casual: Idle<CasualStatus> = { game: { statusData: {} }, more: { hotPoint: 0 } }

/** The kinds of room whose games are still to come. */
const rest: Partial<Record<RoomTypeCode, View>> = {
  '0_2': korvane,
  '0_3': korvane,
  '1_1': korvane,
  '2_4': casual,
}

/** What the status of a room tells while no game runs in it. */
export const idleView = (kind: RoomTypeCode): View => games[kind]?.idle ?? rest[kind] ?? { game: { statusData: {} } }

import type { RoomStatus } from '../../../protocol/status'

/** What a room showed when the service let the player in: its page begins with that, and with no empty table. */
let arrival: RoomStatus | undefined
export const arrive = (status: RoomStatus) => void (arrival = status)

/** It counts once, for the game that it tells of. */
export function takeArrival(gameId: number): RoomStatus | undefined {
  const status = arrival?.zroom.gId === gameId ? arrival : undefined
  arrival = undefined
  return status
}

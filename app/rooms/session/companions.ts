import type { SeatEntry } from '../../../protocol/records'
import type { RoomRoute } from '../../../protocol/rooms'
import type { Scene } from '../game'

/** Where the player is. The voice channel is named by the room and outlives its games. */
export interface Place {
  gameName: RoomRoute
  gameId: number
  roomId: number
}

/** What a status says to whoever goes with the player. */
export interface RoomNow {
  roomId: number
  gameId: number
  phase: number
  scene: Scene
  self?: SeatEntry
  isWatching: boolean
}

/** What goes with the player into a room and out again, such as the voice channel. */
interface Companion {
  enter(place: Place): unknown
  /** Something in the room changed. */
  follow?(now: RoomNow): unknown
  leave(): unknown
}
const companions = new Set<Companion>()

export function accompany(companion: Companion) {
  companions.add(companion)
  return () => companions.delete(companion)
}

const attempt = async (work: () => unknown) => {
  try {
    await work()
  } catch (error) {
    // Whatever one of them suffers, the player gets in and out.
    console.error(error)
  }
}
export const goIn = (place: Place) => companions.forEach((companion) => void attempt(() => companion.enter(place)))
export const follow = (now: RoomNow) => companions.forEach((companion) => void attempt(() => companion.follow?.(now)))
export const goOut = () => companions.forEach((companion) => void attempt(() => companion.leave()))

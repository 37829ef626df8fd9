import type { RoomRoute } from '../../../protocol/rooms'
import type { Statuses } from './kinds'

/** Where the player is. The voice channel is named by the room and outlives its games. */
export interface Place {
  gameName: RoomRoute
  gameId: number
  roomId: number
}

/** What goes with the player into a room and out again, such as the voice channel. */
export interface Companion {
  enter(place: Place): unknown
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
export const goOut = () => companions.forEach((companion) => void attempt(() => companion.leave()))

/** What a kind of room does with each status after the common part was stored: sounds, microphones, sheets. */
type Handler<Route extends RoomRoute> = (status: Statuses[Route], before: { gameStatus: number; firstRequest: boolean }) => void
const handlers: { [Route in RoomRoute]?: Handler<Route> } = {}

export function onStatus<Route extends RoomRoute>(route: Route, handler: Handler<Route>) {
  ;(handlers as Record<RoomRoute, unknown>)[route] = handler
  return () => delete handlers[route]
}
export const handlerOf = <Route extends RoomRoute>(route: Route): Handler<Route> | undefined => handlers[route]

import { changed, type Room, rooms } from './room'

/**
 * Machines sleep, and their clocks are set. Games then go on with the time that they had left,
 * and nobody was away meanwhile.
 */

/** The clock is looked at many times a second, and nothing keeps the service busy for so long. */
const GAP = 5000

/** Moves the times of a room, but for those that were noted by the new clock before anybody looked at it. */
function shift({ round }: Room, by: number, now: number) {
  const isOld = (time: number) => by < 0 || time < now - by / 2
  const { since, until } = round.state
  if (isOld(since)) round.state = { ...round.state, since: since + by, until: until && until + by }
  for (const person of round.people) if (isOld(person.seen)) person.seen += by
}

let last = Date.now()

export function keepTime(now = Date.now()) {
  const passed = now - last
  last = now
  if (Math.abs(passed) < GAP) return
  for (const room of rooms.values()) {
    shift(room, passed, now)
    changed(room)
  }
}

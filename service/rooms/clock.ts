import { changed, type Room, rooms } from './room'

/**
 * Machines sleep, and their clocks are set. Games then go on with the time that they had left,
 * and nobody was away meanwhile.
 */

/** The clock is looked at many times a second, and nothing keeps the service busy for so long. */
const GAP = 5000

function shift(room: Room, by: number) {
  const { round } = room
  const { since, until } = round.phase
  round.phase = { ...round.phase, since: since + by, until: until && until + by }
  for (const person of round.people) person.seen += by
  changed(room)
}

let last = Date.now()

export function keepTime(now = Date.now()) {
  const passed = now - last
  last = now
  if (Math.abs(passed) > GAP) for (const room of rooms.values()) shift(room, passed)
}

import type { Account } from '../accounts/account'
import { games } from '../games'
import { STARTING } from '../games/waiting'
import { personIn, placeOf } from '../rooms/room'
import { isSeated } from '../rooms/seats'

export type Role = 'speaker' | 'listener'

/** The channel of a room's table, or of one of its private rooms. */
export const channelOf = (zId: number, place = 0) => (place ? `${zId}-${place}` : String(zId))

/** What somebody may do in a channel now; nothing when it isn't the one they are in. */
export function mayJoin({ uId }: Account, channel: string): Role | undefined {
  const room = placeOf(uId)
  const person = room && personIn(room.round, uId)
  if (!person) return undefined
  const { phase } = room.round
  const game = phase.status > STARTING ? games[room.kind] : undefined
  const { place, speaks } = game?.voice?.(phase, person.seat) ?? { place: 0, speaks: true }
  if (channel !== channelOf(room.zId, place)) return undefined
  return speaks && isSeated(person) && !person.muted ? 'speaker' : 'listener'
}

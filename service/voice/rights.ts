import type { Account } from '../accounts/account'
import { personIn, placeOf } from '../rooms/room'
import { voiceOf } from '../rooms/voice'

export type Role = 'speaker' | 'listener'

/** The channel of a room's table, or of one of its private rooms. */
const channelOf = (zId: number, place = 0) => (place ? `${zId}-${place}` : String(zId))

/** What somebody may do in a channel now; nothing when it isn't the one they are in. */
export function mayJoin({ uId }: Account, channel: string): Role | undefined {
  const room = placeOf(uId)
  const person = room && personIn(room.round, uId)
  if (!person) return undefined
  const { place, speaks } = voiceOf(room, person)
  if (channel !== channelOf(room.zId, place)) return undefined
  return speaks ? 'speaker' : 'listener'
}

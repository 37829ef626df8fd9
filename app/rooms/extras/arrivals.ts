import type { Seat, SeatEntry, UserBase } from '../../../protocol/records'
import { isTaken } from '../seats'

/** Who has come to the table since the last look; before the first one, the player has. */
export function arrivals(before: readonly Seat[] | undefined, now: readonly Seat[], self: SeatEntry): UserBase[] {
  if (!before) return [self.userBase]
  const known = new Set([self, ...before.filter(isTaken)].map(({ userBase }) => userBase.korvaneId))
  return now.filter(isTaken).flatMap(({ userBase }) => (known.has(userBase.korvaneId) ? [] : [userBase]))
}

/** Effects that this phone has played, each "room_player". A player's plays once in a room; other rooms are forgotten. */
export function markPlayed(records: readonly string[], roomId: number, korvaneId: number): { isNew: boolean; records: string[] } {
  const here = records.filter((record) => record.startsWith(`${roomId}_`))
  const record = `${roomId}_${korvaneId}`
  return here.includes(record) ? { isNew: false, records: here } : { isNew: true, records: [...here, record] }
}

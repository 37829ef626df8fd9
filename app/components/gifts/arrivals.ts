import { isTaken } from '@/room/session'
import type { Seat, SeatEntry, UserBase } from '../../../protocol/records'

/** Who has come to the table since the last look. The first look only finds the player. */
export function arrivals(before: readonly Seat[], now: readonly Seat[], self: SeatEntry | undefined): UserBase[] {
  const known = new Set(before.filter(isTaken).map(({ userBase }) => userBase.korvaneId))
  if (!known.size) return self && now.some(isTaken) ? [self.userBase] : []
  const own = self?.userBase.korvaneId
  return now.filter(isTaken).flatMap(({ userBase }) => (known.has(userBase.korvaneId) || userBase.korvaneId === own ? [] : [userBase]))
}

/** Effects that this phone has played, each "room_player". A player's plays once in a room; other rooms are forgotten. */
export function markPlayed(records: readonly string[], roomId: number, korvaneId: number): { isNew: boolean; records: string[] } {
  const here = records.filter((record) => record.startsWith(`${roomId}_`))
  const record = `${roomId}_${korvaneId}`
  return here.includes(record) ? { isNew: false, records: here } : { isNew: true, records: [...here, record] }
}

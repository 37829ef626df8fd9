import { isTaken } from '@/rooms/session/session'
import type { SeatEntry, SeatList } from '../../../protocol/records'

/** Who sits on a seat of the table. */
export const seatOf = ({ user }: SeatList, seat: number): SeatEntry | undefined => {
  const found = user[seat]
  return isTaken(found) ? found : undefined
}

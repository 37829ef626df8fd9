import type { Seat, SeatEntry } from '../../protocol/records'

/** The seats of a table: who sits there, and what people call them. Nobody's seat is an empty text. */

export const isTaken = (seat: Seat | undefined): seat is SeatEntry => seat?.isEmpty === 0

/** The player on a seat, by its number from 0 on. */
export function playerAt(seats: readonly Seat[], seat: number | '' | undefined): SeatEntry | undefined {
  const found = typeof seat === 'number' ? seats[seat] : undefined
  return isTaken(found) ? found : undefined
}

/** The number of a seat as people count, from 1. */
export const seatNumber = (seat: number | '' | undefined) => Number(seat) + 1
/** The name of a seat, such as "3号". */
export const called = (seat: number | '' | undefined) => `${seatNumber(seat)}号`

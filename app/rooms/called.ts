/** Seats count from 0, people from 1. Nobody's seat is an empty text. */
export const seatNumber = (seat: number | '' | undefined) => Number(seat) + 1
/** How people name a seat. */
export const called = (seat: number | '' | undefined) => `${seatNumber(seat)}号`

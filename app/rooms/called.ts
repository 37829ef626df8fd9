/** The number of a seat as people count, from 1. Nobody's seat is an empty text. */
export const seatNumber = (seat: number | '' | undefined) => Number(seat) + 1
/** The name of a seat, such as "3号". */
export const called = (seat: number | '' | undefined) => `${seatNumber(seat)}号`

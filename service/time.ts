export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR
export const WEEK = 7 * DAY

let last = 0
let behind = 0
/** A time that never runs backwards, for waits and limits: a clock that is set back a day would make them a day longer. */
export function steadyNow() {
  const now = Date.now()
  if (now < last) behind += last - now
  last = now
  return now + behind
}

const CHINA = 'Asia/Shanghai'
const AHEAD = 8 * HOUR
/** A date whose UTC day and hour are those of China, by whose clock players live, wherever the service stands. */
export const inChina = (now: number) => new Date(now + AHEAD)

/** The number of a day, which begins at midnight in China, wherever the service stands. Days are counted, so that one can reckon with them. */
export const dayOf = (now = Date.now()) => Math.floor(inChina(now).getTime() / DAY)
/** The moment at which such a day begins. */
export const startOf = (day: number) => day * DAY - AHEAD

/** The number of a week, which begins on Monday. The first day of all was a Thursday. */
export const weekOf = (now = Date.now()) => Math.floor((dayOf(now) + 3) / 7)
/** The day on which such a week begins. */
export const firstDayOf = (week: number) => week * 7 - 3

const moonDay = new Intl.DateTimeFormat('en-u-ca-chinese', { day: 'numeric', timeZone: CHINA })

/** Whether the moon is full: its calendar counts from the new one, so that is the fifteenth day. */
export const isFullMoon = (now = Date.now()) => moonDay.format(now) === '15'

/** A day as it is written, by China's clock: 2026-03-10. */
export const dateOf = (at = Date.now()) => inChina(at).toISOString().slice(0, 10)
/** A time as players read it: 2026-03-10 12:05. */
export const minuteOf = (at: number) => inChina(at).toISOString().slice(0, 16).replace('T', ' ')

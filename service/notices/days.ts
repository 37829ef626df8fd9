const HOUR = 3_600_000
const DAY = 24 * HOUR

/** Days begin at midnight in China, wherever the service stands. They are counted, so that one can reckon with them. */
export const dayOf = (now = Date.now()) => Math.floor((now + 8 * HOUR) / DAY)

const moonDay = new Intl.DateTimeFormat('en-u-ca-chinese', { day: 'numeric', timeZone: 'Asia/Shanghai' })

/** The calendar of the moon counts from the new one, so the fifteenth day has the full one. */
export const isFullMoon = (now = Date.now()) => moonDay.format(now) === '15'

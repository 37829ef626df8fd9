export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR
export const WEEK = 7 * DAY

/** Players live by China's clock, wherever the service stands: this date has its day and hour where UTC would have its own. */
export const inChina = (now: number) => new Date(now + 8 * HOUR)

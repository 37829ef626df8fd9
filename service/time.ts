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

export const CHINA = 'Asia/Shanghai'
/** Players live by China's clock, wherever the service stands: this date has its day and hour where UTC would have its own. */
export const inChina = (now: number) => new Date(now + 8 * HOUR)

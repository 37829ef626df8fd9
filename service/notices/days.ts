import { CHINA, DAY, inChina } from '../time'

/** Days begin at midnight in China, wherever the service stands. They are counted, so that one can reckon with them. */
export const dayOf = (now = Date.now()) => Math.floor(inChina(now).getTime() / DAY)

const moonDay = new Intl.DateTimeFormat('en-u-ca-chinese', { day: 'numeric', timeZone: CHINA })

/** The calendar of the moon counts from the new one, so the fifteenth day has the full one. */
export const isFullMoon = (now = Date.now()) => moonDay.format(now) === '15'

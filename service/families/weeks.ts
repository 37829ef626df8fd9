import { dayOf, HOUR, inChina, startOf } from '../time'

/** Weeks begin on Monday at midnight in China, and are counted like days. */
const weekOfDay = (day: number) => Math.floor((day + 3) / 7)
export const weekOf = (now = Date.now()) => weekOfDay(dayOf(now))
export const firstDayOf = (week: number) => week * 7 - 3

/** Tasks change a little later, when the night is over. */
const NIGHT = 5 * HOUR
export const taskWeekOf = (now = Date.now()) => weekOf(now - NIGHT)
export const endOfTasks = (week: number) => startOf(firstDayOf(week + 1)) + NIGHT

/** The first day of the month. */
export const monthStart = (now = Date.now()) => dayOf(now) - inChina(now).getUTCDate() + 1

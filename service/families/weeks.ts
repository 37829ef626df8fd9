import { dayOf, firstDayOf, HOUR, inChina, startOf, weekOf } from '../time'

/** Tasks change a little later than weeks, when the night is over. */
const NIGHT = 5 * HOUR
export const taskWeekOf = () => weekOf(Date.now() - NIGHT)
export const endOfTasks = (week: number) => startOf(firstDayOf(week + 1)) + NIGHT

/** The first day of the month. */
export const monthStart = () => dayOf() - inChina(Date.now()).getUTCDate() + 1

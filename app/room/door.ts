/** Who may come in. The service decides again; asking here first saves a refusal and opens the right dialog. */

const HOUR = 3_600_000
const daysOff = [5, 6, 0]

/** Teenager mode leaves one hour open: Friday to Sunday from 20:00 to 20:59, by China's clock. */
export function isTeenagerHour(now: number) {
  const time = new Date(now + 8 * HOUR)
  return daysOff.includes(time.getUTCDay()) && time.getUTCHours() === 20
}

export interface Visitor {
  /** 0 while the real name has to be verified. */
  realName: number | undefined
  /** 1 in teenager mode. */
  young: number | undefined
}

export function hindrance({ realName, young }: Visitor, now: number): 'realNameStatus' | 'youngStatus' | undefined {
  if (realName === 0) return 'realNameStatus'
  return young === 1 && !isTeenagerHour(now) ? 'youngStatus' : undefined
}

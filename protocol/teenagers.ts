const HOUR = 3_600_000
const daysOff = [5, 6, 0]
const evening = 20

/** Teenager mode leaves one hour open: Friday to Sunday from 20:00 to 20:59, by China's clock. The service decides; the app asks first. */
export function isTeenagerHour(now: number) {
  const time = new Date(now + 8 * HOUR)
  return daysOff.includes(time.getUTCDay()) && time.getUTCHours() === evening
}

import { DAY } from '../time'

/** What each of the first seventeen digits weighs, and the last character for each remainder. */
const WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]
const CHECKS = '10X98765432'

const HUNDRED_AND_TWENTY_YEARS = 120 * 365.25 * DAY

/** Is this the number of somebody's identity card: its form, a birthday that was, and the check at its end. */
export function isIdNumber(text: string, now = Date.now()): boolean {
  const birth = /^[1-9]\d{5}(\d{4})(\d\d)(\d\d)\d{3}[\dX]$/.exec(text)
  if (!birth) return false
  const day = `${birth[1]}-${birth[2]}-${birth[3]}`
  const born = Date.parse(`${day}T00:00:00Z`)
  // The calendar moves the 30th of February on to March instead of refusing it.
  if (Number.isNaN(born) || new Date(born).toISOString().slice(0, 10) !== day) return false
  if (born > now || born < now - HUNDRED_AND_TWENTY_YEARS) return false
  const sum = WEIGHTS.reduce((total, weight, at) => total + weight * Number(text[at]), 0)
  return text[17] === CHECKS[sum % 11]
}

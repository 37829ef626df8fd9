import { digitsIn } from '@/utils/digits'

/** The longest number of a region. */
const lengthOf = (region: string) => (region === '+86' ? 11 : 20)

/** The digits of a number, however it was written down; pasted ones may begin with the region's own code. */
export function tidyNumber(typed: string, region: string): string {
  const digits = digitsIn(typed)
  const own = region === '+86' ? digits.replace(/^(00)?86(?=1\d{10}$)/, '') : digits
  return own.slice(0, lengthOf(region))
}

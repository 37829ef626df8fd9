/** A small number as clocks and places write it: 07. */
export const twoDigits = (value: number | string) => String(value).padStart(2, '0')

/** The time left until `target` (milliseconds since 1970) as HH:MM:SS; hours may have more digits. */
export function updateCountdown(target: number, now = Date.now()) {
  const left = Math.max(0, target - now)
  return [left / 3_600_000, (left % 3_600_000) / 60_000, (left % 60_000) / 1000].map((part) => twoDigits(Math.floor(part))).join(':')
}

/** A whole number as people read it: 12,300. The browser's own way reads its tables of languages first, which holds up a cheap phone. */
export const withCommas = (value: number) => String(value).replace(/\d(?=(\d{3})+$)/g, '$&,')

const digits = '零一二三四五六七八九'
const units = ['', '十', '百', '千']

const upToTenThousand = (n: number): string =>
  [...String(n)]
    .map((digit, i, all) => (digit === '0' ? '零' : digits[Number(digit)]! + units[all.length - 1 - i]))
    .join('')
    .replace(/零+/g, '零')
    .replace(/(.)零$/, '$1')

/** Writes a whole number below a hundred million in Chinese numerals: 3 is 三, 21 is 二十一. */
export function number_to_chinese(n: number): string {
  if (n < 0) return `负${number_to_chinese(-n)}`
  const [high, low] = [Math.floor(n / 10_000), n % 10_000]
  const text = high ? `${upToTenThousand(high)}万${low && low < 1000 ? '零' : ''}${low ? upToTenThousand(low) : ''}` : upToTenThousand(low)
  return text.replace(/^一十/, '十')
}

/** What the service tells in lines: a break may also be written out as characters, or as a tag. Shown with `whitespace-pre-line`. */
export const inLines = (text: string | undefined) => (text ?? '').replace(/\\r\\n|\\n|\\r|<br>/g, '\n')

import { DAY, HOUR } from '../time'

export const OVER = '已过期'

/** How long something can still be used, as shop and bag say it; 0 stays for good. */
export function validity(until: number, now = Date.now()): string {
  if (!until) return '永久'
  const left = until - now
  if (left <= 0) return OVER
  return left > DAY ? `剩${Math.ceil(left / DAY)}天` : `剩${Math.ceil(left / HOUR)}小时`
}

import type { storage } from '@/platform/storage'

const KEY = 'noticeSettingLastShow'
const PAUSE = 3 * 86_400_000

/** Whoever left notifications off is asked about it after three days, and again after three more. */
export function isTimeToAsk({ get, set, remove }: Pick<typeof storage, 'get' | 'set' | 'remove'>): boolean {
  const now = Date.now()
  const since = get<number>(KEY)
  if (since === undefined) set(KEY, now)
  if (since === undefined || now - since <= PAUSE) return false
  remove(KEY)
  return true
}

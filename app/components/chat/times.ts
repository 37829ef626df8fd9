import type { Conversation } from '../../../protocol/records'

const DAY = 86_400

/** When something was last said: the hour within a day, then the date. Nothing for a time that isn't written out. */
export function returnDate({ updated_at = '', updated_timestamp }: Partial<Conversation>, now: number): string {
  if (updated_at.length !== 19) return ''
  const [date, time] = updated_at.split(' ') as [string, string]
  const age = Math.ceil(now / 1000) - (updated_timestamp ?? 0)
  return updated_timestamp && age <= DAY ? time.slice(0, 5) : date
}

import { storage } from '@/platform/storage'

/** Teenager mode is offered once on each day of this phone's calendar, to whoever is signed in. */
export function dueToday(): boolean {
  const now = new Date()
  const today = `${now.getFullYear()}/${now.getMonth()}/${now.getDate()}`
  if (!storage.get('uid') || storage.get('oldDate') === today) return false
  storage.set('oldDate', today)
  return true
}

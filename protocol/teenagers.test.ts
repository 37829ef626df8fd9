/*
 * Tries both edges of the open hour. The times carry China's offset, so the time zone of the
 * machine doesn't matter.
 */
import { expect, it } from 'vitest'
import { isTeenagerHour } from './teenagers'

it.each([
  ['2026-03-08T20:30', true, 'Sunday evening'],
  ['2026-03-06T20:00', true, 'Friday at eight'],
  ['2026-03-06T21:00', false, 'Friday at nine'],
  ['2026-03-07T19:59', false, 'Saturday before eight'],
  ['2026-03-05T20:30', false, 'Thursday'],
])('teenagers on %s in China: %s (%s)', (time, open) => {
  expect(isTeenagerHour(Date.parse(`${time}:00+08:00`))).toBe(open)
})

import { afterEach, expect, it, vi } from 'vitest'
import { Limit } from './limits'

afterEach(() => vi.useRealTimers())

it('ends after its time, also when the clock is set back a day meanwhile', () => {
  vi.useFakeTimers()
  const limit = new Limit(1, 1000)
  limit.spend('me')
  vi.setSystemTime(Date.now() - 86_400_000)
  expect(() => limit.spend('me')).toThrow('太频繁')
  vi.advanceTimersByTime(1000)
  expect(() => limit.spend('me')).not.toThrow()
})

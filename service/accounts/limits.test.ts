import { afterEach, expect, it, vi } from 'vitest'
import { Limit } from './limits'

afterEach(() => vi.useRealTimers())

it('stays fast however many are counted', () => {
  const limit = new Limit(1, 60_000)
  const start = performance.now()
  for (let player = 0; player < 100_000; player++) limit.spend(String(player))
  // Looking through all of them for each new one took minutes.
  expect(performance.now() - start).toBeLessThan(2000)
})

it('ends after its time, also when the clock is set back a day meanwhile', () => {
  vi.useFakeTimers()
  const limit = new Limit(1, 1000)
  limit.spend('me')
  vi.setSystemTime(Date.now() - 86_400_000)
  expect(() => limit.spend('me')).toThrow('太频繁')
  vi.advanceTimersByTime(1000)
  expect(() => limit.spend('me')).not.toThrow()
})

/*
 * Checks that a limit stays cheap with very many keys, and that its time runs on whatever the wall
 * clock says.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { Limit } from './limits'

afterEach(() => vi.useRealTimers())

it('seldom looks through all that it has counted, however many they are', () => {
  const limit = new Limit(1, 60_000)
  // A `for...of` over a Map calls this iterator, so each sweep counts once: at 10,000, 20,000 and
  // 40,000 keys, three in all.
  const looks = vi.spyOn(Map.prototype, Symbol.iterator)
  for (let player = 0; player < 50_000; player++) limit.spend(String(player))
  expect(looks.mock.calls.length).toBeLessThan(5)
  looks.mockRestore()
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

/*
 * Checks how the connection module asks the service and when it stops, with a fake `fetch` and
 * fake timers. The module is loaded once, so its state lasts from test to test and is set back
 * before each.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import '../tests/unit/browser'

const { connected, heard, missed, onReturn, reach, whenReached } = await import('./connection')

const fetched = vi.fn()
const answers = (status: number) => fetched.mockImplementation(async () => new Response(null, { status }))
const isSilent = () => fetched.mockRejectedValue(new TypeError('Failed to fetch'))

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', fetched.mockReset())
  // Sets `connected` to true and clears a question that is still scheduled.
  heard()
})

it('asks once for all who want to know at the same time', async () => {
  answers(200)
  expect(await Promise.all([reach(), reach()])).toEqual([true, true])
  expect(fetched).toHaveBeenCalledOnce()
})

it('asks again until the service is there, and then leaves it in peace', async () => {
  isSilent()
  const back = whenReached().then(() => 'back')
  // Longer than the 2000 ms between two questions, so each such step holds at least one new one.
  await vi.advanceTimersByTimeAsync(3000)
  expect(connected.value).toBe(false)
  // A proxy that answers for a dead service is not the service.
  answers(502)
  await vi.advanceTimersByTimeAsync(3000)
  expect(connected.value).toBe(false)
  answers(200)
  await vi.advanceTimersByTimeAsync(3000)
  expect([connected.value, await back]).toEqual([true, 'back'])
  fetched.mockClear()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(fetched).not.toHaveBeenCalled()
})

it('takes any other answer for one as well', async () => {
  isSilent()
  await reach()
  heard()
  expect(connected.value).toBe(true)
  // `heard` cleared the scheduled question, so the minute adds no second fetch.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(fetched).toHaveBeenCalledOnce()
})

it('lets whoever missed something ask again, also when the service is there before anybody noticed the gap, and not without end', async () => {
  // Asking misses again each time, which starts the next round.
  const ask = vi.fn(missed)
  const stop = onReturn(ask)
  answers(200)
  missed()
  await vi.advanceTimersByTimeAsync(1000)
  // The round waits 2000 ms first, and `connected` never changed, so nothing has called yet.
  expect(ask).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(connected.value).toBe(true)
  expect(ask.mock.calls.length).toBeGreaterThan(0)
  // At 2000 ms a round, about ten fit into these 21 seconds.
  expect(ask.mock.calls.length).toBeLessThan(12)
  stop()
})

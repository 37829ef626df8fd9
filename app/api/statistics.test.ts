/*
 * Runs `statistics.submit` against a faked browser, clock and `fetch`, and reads back what was
 * sent. The module loads once and keeps its sending times between tests while the clock starts
 * anew, so each test needs event names of its own.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

/**
 * Hoisted above the imports, so that these globals exist before the modules under test load.
 */
const kept = vi.hoisted(() => {
  const kept = new Map<string, string>()
  Object.assign(globalThis, {
    location: { origin: 'http://quelmora.test' },
    screen: { width: 390, height: 844 },
    localStorage: {
      getItem: (key: string) => kept.get(key) ?? null,
      setItem: (key: string, value: string) => kept.set(key, value),
    },
  })
  vi.stubGlobal('navigator', { userAgent: 'Android', language: 'zh' })
  return kept
})

const { statistics } = await import('./statistics')

const fetched = vi.fn()
/**
 * Only a POST carries a `body`; its `json` field holds the event.
 */
const sent = () => fetched.mock.calls.map(([, { body }]) => JSON.parse((body as URLSearchParams).get('json')!))

beforeEach(() => {
  // An event never sent counts as sent at 0, so the clock must start at 3000 or later.
  vi.useFakeTimers({ now: 1_000_000 })
  kept.set('uid', '"u1"').set('deviceId', '"phone"')
  // Each call gets a fresh `Response`, as a body can be read only once.
  fetched.mockReset().mockImplementation(async () => Response.json({ error: { errno: 200 } }))
  vi.stubGlobal('fetch', fetched)
})
afterEach(() => void vi.useRealTimers())

test('an event says which phone, what happened and how long, in this order', async () => {
  await statistics.submit('stayed', { deviceId: 'other', stay: 12.345, nums: 3 })
  // The caller's `deviceId` and the rounded `stay` replace earlier values, but the keys keep their
  // first place.
  expect(JSON.stringify(sent()[0])).toBe(
    '{"deviceId":"other","phoneName":"android","osName":"Android","appWgtVersion":"1.0.0","event":"stayed","stay":"12.35","nums":3}',
  )
})

test('one event counts once in three seconds, others count beside it', async () => {
  await statistics.submit('tap')
  await statistics.submit('other')
  vi.advanceTimersByTime(2999)
  await statistics.submit('tap')
  expect(sent()).toHaveLength(2)
  // 2999 + 1 = 3000 is no longer below the pause.
  vi.advanceTimersByTime(1)
  await statistics.submit('tap')
  expect(sent()).toHaveLength(3)
})

test('an endless stay is dropped and does not hold back the next one', async () => {
  // Dropped before its time is noted, so the next one passes in the same millisecond.
  await statistics.submit('page', { stay: 10_000.01 })
  await statistics.submit('page', { stay: 10_000 })
  expect(sent().map(({ stay }) => stay)).toEqual(['10000.00'])
})

test('nothing leaves the phone while nobody is signed in, and a lost network fails nobody', async () => {
  kept.delete('uid')
  await statistics.submit('quiet')
  expect(fetched).not.toHaveBeenCalled()
  kept.set('uid', '"u1"')
  fetched.mockRejectedValue(new Error('offline'))
  await expect(statistics.submit('lost')).resolves.toBeUndefined()
})

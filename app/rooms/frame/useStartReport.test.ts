/*
 * Runs the report on a bare reactive room under a fake clock, and compares everything submitted
 * with the list for each kind of player. Storage, device and statistics are replaced, while the
 * table of room kinds is the real one.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick, reactive } from 'vue'
import { STARTING, WAITING } from '../../../protocol/games/phases'
import type { RoomRoute } from '../../../protocol/rooms'
import { useStartReport } from './useStartReport'

/**
 * Hoisted, because `vi.mock` is moved above the imports and its factories need both objects by
 * then.
 */
const { submit, kept } = vi.hoisted(() => ({ submit: vi.fn(), kept: { firstCidTime: 0 } }))
vi.mock('@/api/statistics', () => ({ statistics: { submit } }))
vi.mock('@/platform/storage', () => ({ storage: { get: () => kept.firstCidTime } }))
vi.mock('@/platform/device', () => ({ device: { id: () => 'phone' } }))
afterEach(() => vi.useRealTimers())

const DAY = 86_400_000
const waited = ['Korvane(文字局)-开局时间', { stay: 90 }]
const began = (game: string) => [`新用户-开始-${game}`, expect.objectContaining({ deviceId: 'phone' })]

it.each<[string, RoomRoute, { days?: number; isWatching?: boolean }, unknown[]]>([
  ['a new player', 'game_krv_text', {}, [waited, began('Korvane(文字局)')]],
  ['somebody who has been here for a while', 'game_krv_text', { days: 8 }, [waited]],
  ['a spectator', 'game_krv_text', { isWatching: true }, []],
  ['a new player of cards', 'game_liar', {}, [began('Korvane(zado)')]],
  ['a new player of an uncounted game', 'game_dvn', {}, []],
])('statistics hear of %s who has waited for a minute and a half', async (_who, kind, { days = 1, isWatching = false }, heard) => {
  vi.useFakeTimers()
  submit.mockClear()
  // The 100 seconds outlast the 90 waited below: at the start the first visit is still ten seconds
  // short of the full number of days.
  kept.firstCidTime = Date.now() - days * DAY + 100_000
  const room = reactive({ kind, phase: WAITING, isWatching })
  const scope = effectScope()
  scope.run(() => useStartReport(room))
  vi.advanceTimersByTime(90_000)
  // The phase after the start is there to show that nothing is reported twice.
  for (const phase of [STARTING, 4000]) {
    room.phase = phase
    await nextTick()
  }
  expect(submit.mock.calls).toEqual(heard)
  scope.stop()
})

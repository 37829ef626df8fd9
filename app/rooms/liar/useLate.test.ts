/*
 * Checks how far into a phase its animations start, with a stored room, a faked clock and statuses
 * applied one after another.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import '../../../tests/unit/browser'
import { useMyGame } from '@/store/my_game'
import { phase } from '../../../protocol/games/liar'
import { storedRoom } from '../frame/useRoom'
import { sampleStatus } from '../../../tests/unit/sample'
import { liar } from './liar'
import { useLate } from './useLate'

vi.mock('@/rooms/session/page', () => ({ openRoomPage: async () => true, closeRoomPage: () => {} }))
afterEach(() => vi.useRealTimers())

it('a moment begins as late as the phone heard of it, and no later status shifts it', () => {
  vi.useFakeTimers({ now: 1_000_000 })
  setActivePinia(createPinia())
  const late = effectScope().run(() => useLate(storedRoom(liar)))!
  // A different spectatorNum makes a new status without touching phase or start.
  const hear = (status: number, statusStartTime: number, spectatorNum = 0) => {
    useMyGame().applyStatus(sampleStatus({ game: { status, statusStartTime, statusData: {} }, spectatorNum }))
    return late.value
  }
  // The clock stands at 1000 seconds: 0.1 late is under the 0.8 threshold and counts as 0, while
  // 997 gives 3.
  expect([hear(phase.challenge, 999.9), hear(phase.verdict, 997)]).toEqual([0, 3])
  vi.setSystemTime(1_002_000)
  // Reckoned anew it would be 5.
  expect(hear(phase.verdict, 997, 1)).toBe(3)
})

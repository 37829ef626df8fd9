/*
 * Plays five combinations of the system's answer, the stored flag and the player's reply through
 * mayRecord, and counts how often each explainer and the system's own request ran.
 */
import '../../../tests/unit/browser'
import { beforeEach, expect, it, vi } from 'vitest'
import { permissions } from '@/platform/permissions'
import { storage } from '@/platform/storage'
import { mayRecord } from './mayRecord'

beforeEach(() => {
  vi.useFakeTimers()
  // The third row stores the flag, and without this the fourth would no longer count as a first
  // request.
  storage.clear()
})

it.each([
  // The system's answer, whether the phone was asked before, the player's answer, and what follows.
  ['granted', false, false, { may: true, explained: 0, asked: 0, led: 0 }],
  ['denied', true, false, { may: false, explained: 0, asked: 0, led: 1 }],
  ['prompt', false, true, { may: true, explained: 1, asked: 1, led: 0 }],
  ['prompt', false, false, { may: false, explained: 1, asked: 1, led: 0 }],
  ['prompt', true, false, { may: false, explained: 0, asked: 1, led: 1 }],
] as const)('the right to record is %s, asked before: %s, agrees: %s', async (state, before, agrees, expected) => {
  if (before) storage.set('onceMicrophone', true)
  vi.spyOn(permissions, 'microphone').mockResolvedValue(state)
  // Spying again returns the same spy, so the calls of earlier rows are wiped.
  const request = vi.spyOn(permissions, 'requestMicrophone').mockReset().mockResolvedValue(agrees)
  const [onFirstRequest, onNoPermission] = [vi.fn(), vi.fn()]
  const may = mayRecord({ onFirstRequest, onNoPermission })
  // The promise is left pending above because the 500 ms pause ends only when the fake clock
  // moves.
  await vi.advanceTimersByTimeAsync(500)
  const times = [onFirstRequest, request, onNoPermission].map(({ mock }) => mock.calls.length)
  expect({ may: await may, explained: times[0], asked: times[1], led: times[2] }).toEqual(expected)
})

/*
 * Checks with a faked clock how many of many reports reach the console.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { report } from './trouble'

afterEach(() => void vi.useRealTimers())

const trouble = (rooms: number) => {
  for (let room = 0; room < rooms; room++) report(`Room ${room}`, 'full')
}

it('a full disk that troubles every room is not filled by telling of it, and what comes later is heard', () => {
  vi.useFakeTimers({ now: 1_800_000_000_000 })
  const told = vi.spyOn(console, 'error').mockImplementation(() => {})
  for (let second = 0; second < 50; second++) {
    trouble(300)
    vi.advanceTimersByTime(1000)
  }
  // All fifty rounds fall within one minute: the first hundred rooms are told once, and the other
  // two hundred not at all.
  expect(told).toHaveBeenCalledTimes(100)
  vi.advanceTimersByTime(60_000)
  trouble(2)
  expect(told).toHaveBeenCalledTimes(102)
})

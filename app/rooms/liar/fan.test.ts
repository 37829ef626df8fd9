/*
 * Checks that fanAfter hands on the same card objects, so that a card keeps its id while the hand
 * around it shrinks.
 */
import { expect, it } from 'vitest'
import { fanAfter } from './fan'

it('of equal cards the picked one goes, and the others stay what they are', () => {
  const fan = fanAfter([], [], ['K', 'K', 'K', 'A'])
  const [first, , third, last] = fan
  expect(fanAfter(fan, [1], ['K', 'K', 'A'])).toEqual([first, third, last])
  // Played by the clock: nothing was picked.
  expect(fanAfter(fan, [], ['K', 'K', 'K'])).toEqual(fan.slice(0, 3))
  // Ids go on counting across separate fans.
  expect(fanAfter([], [], ['K'])[0]!.id).toBeGreaterThan(last!.id)
})

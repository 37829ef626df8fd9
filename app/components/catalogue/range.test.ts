/*
 * Checks that `moveEnd` snaps and clamps one end of a range, and which number lists `isRange`
 * accepts.
 */
import { expect, it } from 'vitest'
import { isRange, moveEnd } from './range'

const players = { min: 5, max: 12, step: 1 }

// With steps of 1, 6.5 goes up to 7. An end that would cross the other stops on it, as in [8, 8].
it.each([
  ['to the nearest step', [5, 12], 0, 6.5, [7, 12]],
  ['not past the other end', [5, 8], 0, 11, [8, 8]],
  ['nor does the high end pass the low one', [7, 12], 1, 2, [7, 7]],
  ['not past the scale', [6, 8], 1, 40, [6, 12]],
  ['nowhere without a number', [6, 8], 1, NaN, [6, 8]],
] as const)('an end moves %s', (_how, range, end, wanted, expected) => {
  expect(moveEnd(range, end, wanted, players)).toEqual(expected)
})

it('a scale of less than two steps is a mistake', () => {
  expect(() => moveEnd([0, 1], 0, 1, { min: 0, max: 1, step: 1 })).toThrow('步长不能大于或等于滑块区间')
  expect([isRange([3, 2]), isRange([1]), isRange([2, 2])]).toEqual([false, false, true])
})

/*
 * Pins the edge cases of the small helpers for text, lists, roles, input checks and throttling,
 * mostly as tables of input and expected result. Each test runs on a fake clock, which moves on
 * only when the test advances it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useGuard } from '@/composables/useGuard'
import { shownToast } from '@/components/kit/toast'
import { arrayToString, findObjectByKey, getMutipSort, getSort, stringToArray } from './lists'
import { campJudgment } from './roles'
import { withCommas, number_to_chinese, updateCountdown } from './text'
import { throttleWithToast } from './throttle'
import { validateEmail, validatePhone } from './validate'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

// A comma goes only after a digit, so the minus sign of -1234567 gets none.
test.each([
  [0, '0'],
  [999, '999'],
  [12300, '12,300'],
  [-1234567, '-1,234,567'],
])('%d is read as %s', (value, text) => expect(withCommas(value)).toBe(text))

// Without the `m` flag, `$` matches only at the very end, so a number with a trailing line break
// fails.
test.each([
  ['13800000000', true],
  ['12800000000', false],
  ['1380000000', false],
  ['138000000001', false],
  ['13800000000\n', false],
])('phone number %j: %s', (text, valid) => expect(validatePhone(text)).toBe(valid))

test.each([
  ['a@b.c', true],
  ['a.b@c.d.e', true],
  ['a@b', false],
  ['a b@c.d', false],
  ['@b.c', false],
  ['a@b@c.d', false],
])('e-mail address %j: %s', (text, valid) => expect(validateEmail(text)).toBe(valid))

test('lists travel as texts', () => {
  expect(stringToArray('3, 7,abc')).toEqual([3, 7, 'abc'])
  expect(stringToArray('1,,2')).toEqual([1, 0, 2])
  expect(stringToArray('')).toEqual([])
  expect(arrayToString([1, 2, 3])).toBe('1,2,3')
  expect(arrayToString(undefined)).toBe('')
  expect(findObjectByKey<{ id: unknown }, 'id'>([{ id: '5' }], 'id', 5)).toBeUndefined()
})

test('a second order decides where the first cannot', () => {
  // `true` puts `x` first: `a` rises, and between the two rows where `a` is 1 the larger `b`
  // leads.
  const order = getMutipSort<{ a: number; b: number }>([getSort((x, y) => x.a < y.a), getSort((x, y) => x.b > y.b)])
  expect(
    [
      { a: 2, b: 1 },
      { a: 1, b: 1 },
      { a: 1, b: 2 },
    ].sort(order),
  ).toEqual([
    { a: 1, b: 2 },
    { a: 1, b: 1 },
    { a: 2, b: 1 },
  ])
})

// The clock has to stand still: one millisecond lost between the two readings would turn 100:00:00
// into 99:59:59.
test.each([
  [3_723_500, '01:02:03'],
  [360_000_000, '100:00:00'],
  [-5, '00:00:00'],
])('%i ms left reads %s', (left, text) => expect(updateCountdown(Date.now() + left)).toBe(text))

// Only a leading 一十 is shortened: 120000 is first 一十二万, then 十二万, while 10010 keeps its 一十 after
// 一万零.
test.each([
  [0, '零'],
  [3, '三'],
  [10, '十'],
  [12, '十二'],
  [20, '二十'],
  [105, '一百零五'],
  [110, '一百一十'],
  [2000, '二千'],
  [10_010, '一万零一十'],
  [120_000, '十二万'],
])('%i in Chinese is %s', (n, text) => expect(number_to_chinese(n)).toBe(text))

test.each([
  [4, { camp: 2, roleName: '红唇女郎' }],
  [22, { camp: 1, roleName: '镇长' }],
  [101, { camp: 1, roleName: '村民' }],
  [23, {}],
  ['4', {}],
])('role %j', (id, role) => expect(campJudgment(id)).toEqual(role))

test('taps of one component share half a second', () => {
  const noMultipleClicks = useGuard()
  const join = vi.fn()
  noMultipleClicks(join, 1)
  vi.advanceTimersByTime(300)
  noMultipleClicks(join, 2)
  vi.advanceTimersByTime(300)
  // At 600 ms this passes, because the tap dropped at 300 did not start the half second anew.
  noMultipleClicks(join, 3)
  expect(join.mock.calls).toEqual([[1], [3]])
})

test('a refused tap says so', () => {
  const leave = vi.fn()
  const guarded = throttleWithToast(leave, 1000)
  guarded()
  // The toast is shared state, so it must still be empty when this test begins.
  expect(shownToast.value).toBeUndefined()
  guarded()
  expect(shownToast.value?.text).toBeTruthy()
  expect(leave).toHaveBeenCalledOnce()
})

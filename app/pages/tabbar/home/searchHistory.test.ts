/*
 * Checks how the search history grows and how a stored value of any shape is read back.
 */
import { expect, it } from 'vitest'
import { readHistory, remember } from './searchHistory'

it('keeps the last two numbers, and leaves a known one where it is', () => {
  // '345' moves '12' to second place, then '6' pushes it off the end.
  const history = ['12', '345', '6'].reduce<string[]>(remember, [])
  expect(history).toEqual(['6', '345'])
  expect(remember(history, '345')).toEqual(['6', '345'])
})

it('starts afresh when what the phone kept is no list of numbers', () => {
  expect(readHistory(undefined)).toEqual([])
  expect(readHistory('12')).toEqual([])
  expect(readHistory([7, '12', null])).toEqual(['12'])
})

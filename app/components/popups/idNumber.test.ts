/*
 * Pins idNumber by one example for each refusal: small x, too short, month 13, day 32, a letter in
 * the region.
 */
import { expect, it } from 'vitest'
import { idNumber } from './idNumber'

it.each([
  ['11010519491231002X', true],
  ['11010519491231002x', false],
  ['1101051949123100', false],
  ['11010519491331002X', false],
  ['11010519491232002X', false],
  ['11010A19491231002X', false],
  ['110105194900000020', true],
])('%s may be sent: %s', (number, sent) => expect(idNumber.test(number)).toBe(sent))

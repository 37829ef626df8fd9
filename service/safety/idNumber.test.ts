/*
 * Runs `isIdNumber` over valid and invalid numbers, with today's date held fixed.
 */
import { expect, it } from 'vitest'
import { isIdNumber } from './idNumber'

// The three rows with an impossible date end in the right character, so only the date can refuse
// them: the digits of the 30th of February weigh 155, 155 % 11 is 1, and that calls for a 0.
it.each([
  ['11010519491231002X', true, 'a whole number that ends in X'],
  ['440308199901010012', true, 'one that ends in a digit'],
  ['440308199901010013', false, 'a wrong digit at the end'],
  ['11010519491231002x', false, 'a small x'],
  ['1101051949123100', false, 'too short'],
  ['110105194902300020', false, 'the 30th of February'],
  ['110105299912310020', false, 'somebody not yet born'],
  ['110105189912310023', false, 'somebody born too long ago'],
  ['', false, 'nothing'],
])('%s → %s: %s', (text, valid) => {
  // Months count from 0 here, so today is the 1st of January 2026 whenever the test runs.
  expect(isIdNumber(text, Date.UTC(2026, 0, 1))).toBe(valid)
})

/*
 * Pins what tidyNumber drops: punctuation, full-width forms, the leading 86 and digits beyond the
 * eleventh; a lone 86 stays.
 */
import { expect, test } from 'vitest'
import { tidyNumber } from './tidyNumber'

test.each([
  ['138 0013 8000', '+86', '13800138000'],
  ['+86 138-0013-8000', '+86', '13800138000'],
  ['１３８００１３８０００', '+86', '13800138000'],
  ['138001380001', '+86', '13800138000'],
  ['86', '+86', '86'],
  ['(212) 555-0100', '+1', '2125550100'],
])('%j in %s is the number %s', (typed, region, number) => expect(tidyNumber(typed, region)).toBe(number))

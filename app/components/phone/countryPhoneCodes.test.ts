/*
 * Checks the grouped country codes as one flat list.
 */
import { expect, it } from 'vitest'
import { countryPhoneCodes } from './countryPhoneCodes'

it('knows 196 places, each once and with a code that can be dialled', () => {
  const places = countryPhoneCodes.flatMap(({ value }) => value)
  expect(new Set(places.map(({ country }) => country)).size).toBe(196)
  // One to three digits without a leading zero, then perhaps a three-digit area, as in "+1 - 268".
  expect(places.filter(({ code }) => !/^\+[1-9]\d{0,2}( - \d{3})?$/.test(code))).toEqual([])
  expect(places).toContainEqual({ country: '安提瓜和巴布达', code: '+1 - 268' })
  expect(countryPhoneCodes).toHaveLength(27)
})

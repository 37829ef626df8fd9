/*
 * The middle number is ignored: 1.2.3 to 1.3.0 gives nothing, as 0 is below 3. `soon` becomes NaN,
 * which fails every comparison.
 */
import { expect, it } from 'vitest'
import { compareVersion } from './versions'

it.each([
  ['1.0.5', '2.0.0', 'major'],
  ['1.0.5', '1.0.6', 'minor'],
  ['1.0.9', '1.3.10', 'minor'],
  ['1.2.3', '1.3.3', undefined],
  ['1.2.3', '1.3.0', undefined],
  ['2.0.0', '1.9.9', undefined],
  ['1.0.0', 'soon', undefined],
])('installed %s, newest %s: %s', (installed, newest, step) => expect(compareVersion(installed, newest)).toBe(step))

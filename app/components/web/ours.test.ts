// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { ours } from './ours'

// Two leading slashes keep only the protocol of the base, and `javascript:` and `data:` addresses
// have the origin 'null', so none of these match.
it.each([
  ['/contest?week=3', `${location.origin}/contest?week=3`],
  [`${location.origin}/contest`, `${location.origin}/contest`],
  ['https://example.org/contest', undefined],
  ['//example.org/contest', undefined],
  ['javascript:alert(1)', undefined],
  ['data:text/html,hello', undefined],
  ['', undefined],
  [undefined, undefined],
])('shows %s as %s', (page, shown) => {
  expect(ours(page)).toBe(shown)
})

import { expect, it } from 'vitest'
import { isAccepted, listed } from './documents'

it.each([
  ['script.json', ['.json'], true],
  ['SCRIPT.JSON', ['json'], true],
  ['script.json.txt', ['.json'], false],
  ['json', ['.json'], false],
  ['anything', ['*/*'], true],
  ['anything', [], true],
])('%s for %j: %s', (name, filetypes, accepted) => expect(isAccepted(name, filetypes)).toBe(accepted))

it('names what it takes', () => {
  expect(listed(['.json'])).toBe('JSON')
  expect(listed(['.txt', '.json'])).toBe('TXT或JSON')
  expect(listed(['.pdf', '.txt', '.json'])).toBe('PDF、TXT或JSON')
})

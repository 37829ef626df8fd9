/*
 * Checks that a file's name alone decides whether it is accepted and which type it gets, and how
 * accepted endings are worded.
 */
import { expect, it } from 'vitest'
import { isAccepted, listed, typeOf } from './documents'

it.each([
  ['script.json', ['.json'], true],
  ['SCRIPT.JSON', ['json'], true],
  ['script.json.txt', ['.json'], false],
  ['json', ['.json'], false],
  ['anything', ['*/*'], true],
  ['anything', [], true],
])('%s for %j: %s', (name, filetypes, accepted) => expect(isAccepted(name, filetypes)).toBe(accepted))

it('tells the type of a file by its ending', () => {
  expect(['剧本.JSON', 'a.b.txt', 'a.zip', 'script'].map(typeOf)).toEqual([
    'application/json',
    'text/plain',
    'application/octet-stream',
    'unknown',
  ])
})

it('names what it takes', () => {
  expect(listed(['.json'])).toBe('JSON')
  expect(listed(['.txt', '.json'])).toBe('TXT或JSON')
  expect(listed(['.pdf', '.txt', '.json'])).toBe('PDF、TXT或JSON')
})

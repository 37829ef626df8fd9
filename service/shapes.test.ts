/*
 * Checks how the shapes turn text into values, and which texts they refuse.
 */
import { expect, it } from 'vitest'
import { fields, id, oneOf, words } from './shapes'

// Words and fields never refuse: what is too long is cut, and what is missing or broken arrives
// empty.
it.each([
  ['a number', id, '70', 70],
  ['a seat', id, '0', 0],
  ['one of a few', oneOf(1, 2), '2', 2],
  ['words that are too long', words(2), '你好吗', '你好'],
  ['no words', words(2), undefined, ''],
  ['fields', fields, '{"max":8}', { max: 8 }],
  ['no JSON', fields, '{', {}],
] as const)('%s arrives as what it stands for', (_name, shape, text, value) => expect(shape(text)).toEqual(value))

// `Number(' ')` is 0 in JavaScript, so the blank text makes sure that it doesn't pass for a
// number.
it.each([
  ['nothing', id, undefined],
  ['an empty text', id, ' '],
  ['a word', id, 'constructor'],
  ['a fraction', id, '1.5'],
  ['a number below 0', id, '-1'],
  ['another one', oneOf(1, 2), '3'],
] as const)('%s is refused', (_name, shape, text) => expect(() => shape(text)).toThrow('请求无法识别'))

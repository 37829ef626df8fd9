/*
 * Checks how readLine splits a recorded line into a heading or marked pieces, and that an unclosed
 * heading mark vanishes while its words stay.
 */
import { expect, it } from 'vitest'
import { readLine } from './marks'

it.each([
  ['<&第一个任务&>', { heading: '第一个任务' }],
  ['<&只有开头', { lines: [[{ text: '只有开头' }]] }],
  ['第1个<!任务成功!>，0张任务失败牌', { lines: [[{ text: '第1个' }, { text: '任务成功', mark: 'good' }, { text: '，0张任务失败牌' }]] }],
  ['<?第1轮队长：?>4号<br>没有组队', { lines: [[{ text: '第1轮队长：', mark: 'captain' }, { text: '4号' }], [{ text: '没有组队' }]] }],
  // What a player may have typed is text, not markup.
  ['<b>1</b> <$坏$>', { lines: [[{ text: '<b>1</b> ' }, { text: '坏', mark: 'evil' }]] }],
])('reads %s', (content, line) => {
  // toEqual ignores undefined properties, so pieces with mark: undefined match rows that leave the
  // mark out.
  expect(readLine(content)).toEqual(line)
})

/*
 * Checks how role names are picked out of examples, and how handbook chapters are chosen and split
 * into headed paragraphs.
 */
import { describe, expect, it } from 'vitest'
import { parseExampleText } from './example'
import { chosen, paragraphs } from './handbook'

const text = (piece: string) => ({ text: piece, role: undefined })

describe('a worked example', () => {
  const related = [{ id: 13, name: '厨师', group: 1 as const }]
  const chef = { text: '厨师', role: related[0] }
  it.each([
    ['3号是[[厨师]]。', [text('3号是'), chef, text('。')]],
    ['[[厨师]][[谁也不是]]', [chef, text('[[谁也不是]]')]],
    ['[[]]和[厨师]', [text('[[]]和[厨师]')]],
    ['', []],
    [undefined, []],
  ])('names the roles that are known in %s', (example, parts) => {
    expect(parseExampleText({ text: example, related })).toEqual(parts)
  })
})

describe('the handbook', () => {
  const chapters = [
    { title: '细节', content: '一' },
    { title: '别的', content: '二' },
  ]
  // A known title wins over the place: `细节` opens chapter 0 although `at` is 1. Place 3 doesn't
  // exist, so all are shown; without a title the place is not used at all.
  it.each([
    ['细节', 1, '一'],
    ['建议', 1, '二'],
    ['错误', 3, '一二'],
    [undefined, 0, '一二'],
  ])('opens at the chapter called %s, else at the one in its place, else at all', (title, at, read) => {
    expect(
      chosen(chapters, title, at)
        .map(({ content }) => content)
        .join(''),
    ).toBe(read)
  })

  it('breaks its lines where they are written out, and shows markup as it stands', () => {
    // `String.raw` keeps `\r\n` as typed characters, not real line breaks.
    const content = String.raw`中毒\r\n能力<b>不起作用</b><br>整晚\n\n只有一行`
    // `中毒` becomes a title because it is at most 16 characters long and text follows; a paragraph
    // of one line never does.
    expect(paragraphs([{ title: '', content }])).toEqual([
      { title: '中毒', text: '能力<b>不起作用</b>\n整晚' },
      { title: '', text: '只有一行' },
    ])
  })
})

/*
 * Checks how typed words find their way through a small tree of questions, and which lines of a
 * talk survive storage. The tree has a branch, a plain answer and a question that leads nowhere,
 * so each kind of reply can be reached.
 */
import { describe, expect, it } from 'vitest'
import { kept, type Said } from './history'
import { answerTo, answerToWords, partsOf, type Questions } from './matching'

const questions: Questions = {
  '1.怎么开始': { subList: { 怎么邀请朋友: { answer: '点邀请' }, 怎么开始快速局: { answer: '点快速匹配' } } },
  '3-怎么提现': { answer: '去账单' },
  '12 空的问题': {},
}
const sub = questions['1.怎么开始']!.subList!

describe('the bot', () => {
  // A number has to equal the leading digits exactly: "12" finds its question, which has nothing
  // to say, while "01" finds none. "3-" isn't digits alone, so it is searched as text, and a
  // single character such as "怎" isn't searched at all.
  it.each([
    ['3', { type: 'answer', content: '去账单' }],
    ['1', { type: 'subList', subList: sub }],
    ['12', undefined],
    ['邀请', { type: 'questionList', data: { 怎么邀请朋友: sub['怎么邀请朋友'] } }],
    ['怎么开始', { type: 'questionList', data: { '1.怎么开始': questions['1.怎么开始'], 怎么开始快速局: sub['怎么开始快速局'] } }],
    ['3-', { type: 'questionList', data: { '3-怎么提现': questions['3-怎么提现'] } }],
    ['怎', { type: 'answer', content: expect.stringContaining('人工客服') }],
    ['01', { type: 'answer', content: expect.stringContaining('人工客服') }],
  ])('answers %s', (text, answer) => {
    const found = answerToWords(text, questions)
    if (answer) expect(found).toMatchObject(answer)
    else expect(found).toBeUndefined()
  })

  it('keeps the order of what it finds, and tells numbers from words', () => {
    expect(Object.keys((answerToWords('怎么', questions) as { data: Questions }).data)).toEqual([
      '1.怎么开始',
      '怎么邀请朋友',
      '怎么开始快速局',
      '3-怎么提现',
    ])
    expect(['1.怎么开始', '12 空的问题', '怎么邀请朋友'].map(partsOf)).toEqual([
      { number: '1.', text: '怎么开始' },
      { number: '12', text: '空的问题' },
      { number: '', text: '怎么邀请朋友' },
    ])
    // An empty list of further questions doesn't hide the answer.
    expect(answerTo({ answer: '答', subList: {} })).toEqual({ type: 'answer', content: '答' })
  })
})

const said = (at: number): Said => ({ isSelf: true, type: 'text', content: String(at), msgId: `${at}_1`, timestamp: at })

it('the newest 200 lines stay, whatever was stored before', () => {
  // Of the times 0 to 249, the last 200 stay, 50 to 249.
  const all = Array.from({ length: 250 }, (_, at) => said(at))
  expect(kept(all).map(({ timestamp }) => timestamp)).toEqual(all.slice(50).map(({ timestamp }) => timestamp))
  expect(kept([{ ...said(1), noPersist: true }])).toEqual([])
  // Whatever isn't an array gives an empty talk; in an array, only the unreadable entries drop
  // out.
  for (const broken of ['{"a":', 7, null, { a: 1 }, ['x', { type: 'text' }]]) expect(kept(broken)).toEqual([])
})

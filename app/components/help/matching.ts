import type { Question } from '../../../protocol/endpoints/myCommon'

/** Questions and what answers them, in the order in which they are offered. */
export type Questions = Record<string, Question>

/** What the bot says: one thing at a time. */
export type Answer =
  | { type: 'questionList'; data: Questions; title?: string }
  | { type: 'subList'; subList: Questions }
  | { type: 'answer'; content: string }

const NO_ANSWER: Answer = { type: 'answer', content: '嗨，我还没那么灵活，让人工客服帮助您吧~' }

/** "3.怎么提现" is number "3." and the text after it. */
export function partsOf(question: string) {
  const [, number = '', text = question] = /^(\d+[.-]?)\s*(.*)$/s.exec(question) ?? []
  return { number, text }
}

/** What a question leads to: further ones before an answer. */
export function answerTo({ subList, answer }: Question): Answer | undefined {
  if (subList && Object.keys(subList).length) return { type: 'subList', subList }
  return answer ? { type: 'answer', content: answer } : undefined
}

/** Every question with this in its text, each before those that it leads to. */
function* containing(text: string, questions: Questions): Generator<[string, Question]> {
  for (const [question, node] of Object.entries(questions)) {
    if (question.includes(text)) yield [question, node]
    if (node.subList) yield* containing(text, node.subList)
  }
}

/** What the bot says to typed words: the question of that number, those that contain them, or that it doesn't know. */
export function answerToWords(text: string, questions: Questions): Answer | undefined {
  const numbered = Object.entries(questions).find(([question]) => /^\d+/.exec(question)?.[0] === text)
  if (numbered) return answerTo(numbered[1])
  const data = text.length > 1 ? Object.fromEntries(containing(text, questions)) : {}
  return Object.keys(data).length ? { type: 'questionList', title: '为您找到以下相关问题，请点击查看：', data } : NO_ANSWER
}

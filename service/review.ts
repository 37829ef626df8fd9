import type { FastifyInstance } from 'fastify'
import { isKey } from './http/keys'
import { closed, guarded, plain, sheet } from './http/page'
import type { Texts } from './http/texts'
import { settings } from './settings'

/** The one page where whoever runs the service decides what players wait for. */
interface Waiting {
  /** Names it in each of its forms. */
  kind: string
  /** What whoever decides has to know. */
  intro(): string
  /** As markup, one for each thing that waits. */
  entries(): string[]
  decide(form: Texts): void
}

const lists: Waiting[] = []
export const addToReview = (list: Waiting) => void lists.push(list)

/** The keys under an entry, and what they send beside their own value: with `words`, also what is written there. */
export const keysForm = (sent: Record<string, string | number>, keys: readonly (readonly [number | string, string])[], words?: string) =>
  `<form method="post">${Object.entries(sent)
    .map(([name, value]) => `<input type="hidden" name="${name}" value="${plain(String(value))}">`)
    .join('')}${words ? `<textarea name="words" rows="2" required aria-label="${words}"></textarea>` : ''}${keys
    .map(([value, text]) => `<button name="pass" value="${value}">${text}</button>`)
    .join('')}</form>`

/** Yes (`pass` 1) and no. */
export const reviewForm = (sent: Record<string, string | number>, yes: string, no: string) =>
  keysForm(sent, [
    [1, yes],
    [0, no],
  ])

export function mountReview(server: FastifyInstance) {
  const { reviewKey } = settings
  if (!reviewKey) return
  server.route({
    method: ['GET', 'POST'],
    url: '/review',
    handler(request, reply) {
      guarded(reply)
      if (!isKey((request.query as Texts).key, reviewKey)) return closed(reply, '请用带有钥匙的地址打开。')
      const form = Object(request.body) as Texts
      lists.find(({ kind }) => kind === form.kind)?.decide(form)
      const waiting = lists.map((list) => ({ intro: list.intro(), entries: list.entries() })).filter(({ entries }) => entries.length)
      return sheet(reply, {
        title: '等待处理',
        intro: waiting.map(({ intro }) => intro).join('<br>'),
        entries: waiting.flatMap(({ entries }) => entries),
        empty: '没有等待处理的内容。',
      })
    },
  })
}

import type { FastifyReply } from 'fastify'

/** Pages for whoever runs the service or tries it out. */

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
/** Text for a page, whatever signs stand in it. */
export const plain = (text: string) => text.replace(/[&<>"]/g, (sign) => entities[sign]!)

/** The headers of a page that nobody keeps, puts into another one or learns the address of. */
export const guarded = (reply: FastifyReply) =>
  reply.headers({
    'cache-control': 'no-store',
    'x-content-type-options': 'nosniff',
    'x-frame-options': 'DENY',
    'referrer-policy': 'no-referrer',
    vary: 'accept',
  })

export const closed = (reply: FastifyReply, text: string) => reply.code(403).type('text/plain; charset=utf-8').send(`${text}\n`)

interface Sheet {
  title: string
  intro: string
  /** One entry after the other, as markup. */
  entries: string[]
  /** What stands there when there are none. */
  empty: string
  head?: string
}
export const sheet = (reply: FastifyReply, { title, intro, entries, empty, head = '' }: Sheet) =>
  reply.type('text/html; charset=utf-8').send(`<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8"><meta name="viewport" content="width=device-width">${head}
<title>${title} · Quelmora</title><link rel="icon" href="/icon.svg">
<style>
  body { margin: 0 auto; max-width: 480px; padding: 32px 16px; background: #0a0d1a; color: #fbf6ee; font: 16px/1.55 system-ui, "PingFang SC", "Noto Sans SC", sans-serif }
  h1 { font-size: 28px; margin: 0 } body > p, time { color: #bac1dc; text-wrap: pretty } ul { list-style: none; margin: 24px 0; padding: 0 }
  li { margin-bottom: 12px; padding: 16px 20px; border-radius: 20px; background: #151a2e }
  header { display: flex; justify-content: space-between; gap: 16px } b { overflow-wrap: anywhere }
  li > b { font-size: 20px } li > b ~ header { margin-top: 8px; color: #bac1dc } li > b ~ header b { color: #fbf6ee }
  output { display: block; margin-top: 8px; color: #ffa866; font: 700 40px/1.2 ui-monospace, monospace; letter-spacing: .2em; user-select: all }
  li p { margin: 8px 0 0; color: #bac1dc; font-size: 14px; white-space: pre-line; overflow-wrap: anywhere } img { max-width: 96px; margin-top: 8px; border-radius: 12px }
  textarea { width: 100%; margin-top: 12px; padding: 10px 16px; box-sizing: border-box; border: 0; border-radius: 16px; background: #1f2640; color: inherit; font: inherit }
  button { margin: 12px 8px 0 0; padding: 10px 24px; border: 0; border-radius: 99px; background: #2b3456; color: inherit; font: inherit } button[value="1"] { background: #ff8f3f; color: #12162b }
  li:has(> button:only-child) { padding: 0; background: none } li > button:only-child { width: 100%; margin: 0; padding: 14px; font-weight: 700 }
</style>
<h1>${title}</h1>
<p>${intro}</p>
${entries.length ? `<ul>${entries.map((entry) => `\n<li>${entry}</li>`).join('')}\n</ul>` : `<p>${empty}</p>`}
</html>
`)

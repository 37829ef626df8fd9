/*
 * Builds plain HTML pages and short refusals on a Fastify reply. `sheet` puts its texts into the
 * markup as they stand, so whoever calls it passes text from elsewhere through `plain` first.
 * `guarded` only sets headers and returns the reply; it has to come before `sheet` or `closed`,
 * since these two send.
 */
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

/**
 * Answers 403 with one line of plain text. As it is not read as HTML, the text needs no `plain`.
 */
export const closed = (reply: FastifyReply, text: string) => reply.code(403).type('text/plain; charset=utf-8').send(`${text}\n`)

/**
 * What `sheet` fills its page with. All of it lands in the document unchanged, markup included.
 */
interface Sheet {
  title: string
  /**
   * Stands in a paragraph of its own below the title, also when there are no entries.
   */
  intro: string
  /** One entry after the other, as markup. */
  entries: string[]
  /** What stands there when there are none. */
  empty: string
  /**
   * More markup for the head of the document, put before the title; nothing by default.
   */
  head?: string
  /** The address of a picture above it all. */
  art?: string
}
/**
 * Sends a whole page with its styles inside, so that it needs no stylesheet from elsewhere. Most
 * sizes are multiples of `--u`, a 750th of the width up to 480px: on a phone 375px wide it is
 * 0.5px and the title of 44 units gets 22px; from 480px on it stays at 0.64px. Each entry becomes
 * a card in the list, but one that holds nothing except a button is drawn as a single wide button.
 * Without entries, `empty` takes the place of the list.
 */
export const sheet = (reply: FastifyReply, { title, intro, entries, empty, head = '', art }: Sheet) =>
  reply.type('text/html; charset=utf-8').send(`<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8"><meta name="viewport" content="width=device-width">${head}
<title>${title} · Quelmora</title><link rel="icon" href="/icon.svg">
<style>
  :root { --u: calc(min(100vw, 480px) / 750) }
  body { margin: 0 auto; max-width: 480px; box-sizing: border-box; padding: calc(40 * var(--u)) calc(28 * var(--u)); background: #0a0d1a; color: #fbf6ee; font: calc(28 * var(--u))/1.55 "PingFang SC", "Noto Sans CJK SC", "Noto Sans SC", system-ui, sans-serif }
  h1 { font-size: calc(44 * var(--u)); line-height: 1.2; margin: 0; -webkit-text-stroke: .022em } body > p { margin: calc(12 * var(--u)) 0 0 } body > p, time { color: #bac1dc; text-wrap: pretty } ul { list-style: none; margin: calc(36 * var(--u)) 0; padding: 0 }
  li { margin-bottom: calc(24 * var(--u)); padding: calc(28 * var(--u)); border-radius: calc(36 * var(--u)); background: #151a2e }
  header { display: flex; justify-content: space-between; gap: calc(32 * var(--u)) } b { overflow-wrap: anywhere }
  li > b { font-size: calc(34 * var(--u)) } li > b ~ header { margin-top: calc(16 * var(--u)); color: #bac1dc } li > b ~ header b { color: #fbf6ee }
  output { display: block; margin-top: 8px; color: #ffa866; font: 700 40px/1.2 ui-monospace, monospace; letter-spacing: .2em; user-select: all }
  li p { margin: 8px 0 0; color: #bac1dc; font-size: calc(24 * var(--u)); white-space: pre-line; overflow-wrap: anywhere } img { max-width: 96px; margin-top: 8px; border-radius: 12px }
  textarea { width: 100%; margin-top: 12px; padding: 10px 16px; box-sizing: border-box; border: 0; border-radius: 16px; background: #1f2640; color: inherit; font: inherit }
  button { margin: 12px 8px 0 0; padding: 10px 24px; border: 0; border-radius: 99px; background: #2b3456; color: inherit; font: inherit } button[value="1"] { background: #ff8f3f; color: #12162b }
  li:has(> button:only-child) { padding: 0; background: none } li > button:only-child { width: 100%; min-height: calc(96 * var(--u)); margin: 0; font-size: calc(32 * var(--u)); font-weight: 700; box-shadow: inset 0 calc(-8 * var(--u)) #cf5f18 }
  .art { display: block; width: calc(200 * var(--u)); max-width: none; margin: 0 auto calc(24 * var(--u)); border-radius: 0 } .art ~ h1, .art ~ p { text-align: center; text-wrap: balance }
  i { display: inline-grid; place-items: center; width: calc(44 * var(--u)); height: calc(44 * var(--u)); margin-right: calc(16 * var(--u)); border-radius: 50%; background: #2b3456; font-style: normal; line-height: 1 }
  header:nth-of-type(1) i { background: #ffcf4a; color: #12162b } header:nth-of-type(2) i { background: #c9d1ea; color: #12162b } header:nth-of-type(3) i { background: #e5a06b; color: #12162b }
</style>
${art ? `<img class="art" src="${art}" alt="">` : ''}<h1>${title}</h1>
<p>${intro}</p>
${entries.length ? `<ul>${entries.map((entry) => `\n<li>${entry}</li>`).join('')}\n</ul>` : `<p>${empty}</p>`}
</html>
`)

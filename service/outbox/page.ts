import type { FastifyInstance } from 'fastify'
import { isKey } from '../http/keys'
import { settings } from '../settings'
import { type Message, outbox } from './outbox'

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
const plain = (text: string) => text.replace(/[&<>"]/g, (sign) => entities[sign]!)
const clock = (at: number) => new Date(at).toLocaleTimeString('zh-CN', { hour12: false })

const card = ({ to, code, text, at }: Message) => `
    <li>
      <header><b>${plain(to)}</b><time>${clock(at)}</time></header>
      ${code && `<output>${code}</output>`}
      <p>${plain(text)}</p>
    </li>`

const page = (messages: readonly Message[]) => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8"><meta name="viewport" content="width=device-width"><meta http-equiv="refresh" content="3">
<title>发件箱 · Quelmora</title><link rel="icon" href="/icon.svg">
<style>
  body { margin: 0 auto; max-width: 480px; padding: 32px 16px; background: #0a0d1a; color: #fbf6ee; font: 16px/1.55 system-ui, "PingFang SC", "Noto Sans SC", sans-serif }
  h1 { font-size: 28px; margin: 0 } body > p, time { color: #bac1dc } ul { list-style: none; margin: 24px 0; padding: 0 }
  li { margin-bottom: 12px; padding: 16px 20px; border-radius: 20px; background: #151a2e }
  header { display: flex; justify-content: space-between; gap: 16px } b { overflow-wrap: anywhere }
  output { display: block; margin-top: 8px; color: #ffa866; font: 700 40px/1.2 ui-monospace, monospace; letter-spacing: .2em; user-select: all }
  li p { margin: 8px 0 0; color: #bac1dc; font-size: 14px }
</style>
<h1>发件箱</h1>
<p>短信和邮件不会真的发出，都在这里，新的在前。请不要把这个页面的地址告诉别人。</p>
${messages.length ? `<ul>${messages.map(card).join('')}\n</ul>` : '<p>还没有消息。去获取一个验证码吧。</p>'}
</html>
`

/**
 * Codes for whoever tries the app out: a page for people, a list for programs.
 * Only the key opens it: behind a proxy, everybody seems to come from this machine.
 */
export function mountOutbox(server: FastifyInstance) {
  if (settings.sender) return
  server.get('/outbox', (request, reply) => {
    reply.headers({ 'cache-control': 'no-store', 'x-content-type-options': 'nosniff', 'x-frame-options': 'DENY', 'referrer-policy': 'no-referrer', vary: 'accept' })
    if (!isKey((request.query as { key?: string }).key, settings.outboxKey)) return reply.code(403).type('text/plain; charset=utf-8').send('服务启动时显示了发件箱的完整地址，请从那里打开。\n')
    if (request.headers.accept?.includes('application/json')) return reply.send(outbox)
    return reply.type('text/html; charset=utf-8').send(page(outbox))
  })
}

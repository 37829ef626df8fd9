import type { FastifyInstance } from 'fastify'
import { isKey } from '../http/keys'
import { closed, guarded, plain, sheet } from '../http/page'
import { settings } from '../settings'
import { type Message, outbox } from './outbox'

const clock = (at: number) => new Date(at).toLocaleTimeString('zh-CN', { hour12: false })

const card = ({ to, code, text, at }: Message) => `
      <header><b>${plain(to)}</b><time>${clock(at)}</time></header>
      ${code && `<output>${code}</output>`}
      <p>${plain(text)}</p>`

/**
 * Codes for whoever tries the app out: a page for people, a list for programs.
 * Only the key opens it: behind a proxy, everybody seems to come from this machine.
 */
export function mountOutbox(server: FastifyInstance) {
  if (settings.sender) return
  server.get('/outbox', (request, reply) => {
    guarded(reply)
    if (!isKey((request.query as { key?: string }).key, settings.outboxKey))
      return closed(reply, '服务启动时显示了发件箱的完整地址，请从那里打开。')
    if (request.headers.accept?.includes('application/json')) return reply.send(outbox)
    return sheet(reply, {
      title: '发件箱',
      intro: '短信和邮件不会真的发出，都在这里，新的在前。请不要把这个页面的地址告诉别人。',
      entries: outbox.map(card),
      empty: '还没有消息。去获取一个验证码吧。',
      head: '<meta http-equiv="refresh" content="3">',
    })
  })
}

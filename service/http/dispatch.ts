import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import type { Host } from '../../protocol/endpoint'
import { code } from '../../protocol/replies'
import { type Answer, type Operation, operations, Otherwise, Refusal, Written } from '../api'
import { askerOf, sessionCookie, tokenOf } from '../accounts/sessions'
import { counts } from '../monitor/counts'
import { report } from '../trouble'
import { householdOf } from './address'
import { observe } from './changes'
import { countCall } from './quotas'
import { isFromApp } from './origins'
import type { Texts } from './texts'

/** Each host has its own envelope around the same answer. */
const envelope: Record<Host, (answer: Answer) => object> = {
  main: ({ errno, usermsg = '', data, payload, changed }) => ({
    error: { errno, errmsg: usermsg, usermsg, data },
    changed,
    ...(payload as object),
  }),
  im: ({ errno, usermsg = '', payload, data, changed }) => ({ code: errno, message: usermsg, data: payload ?? data, changed }),
}

const hasKeys = ({ endpoint }: Operation, given: Texts) =>
  Object.entries(endpoint.fixed ?? {}).every(([key, value]) => given[key] === String(value))
/** What is to be posted never stands in an address. */
const takes = ({ endpoint }: Operation, method: string) => endpoint.method === 'GET' || method === 'POST'

/** Fixed keys tell operations of one address apart; alone at its address, one needs none. */
const pick = (candidates: Operation[], given: Texts, method: string) =>
  candidates.find((operation) => takes(operation, method) && (candidates.length === 1 || hasKeys(operation, given)))

async function answer(operation: Operation, given: Texts, request: FastifyRequest, reply: FastifyReply): Promise<Answer | Written> {
  if (!isFromApp(request.headers)) throw new Refusal('请在Quelmora里操作')
  const asker = askerOf(tokenOf(request.headers.cookie))
  const ip = householdOf(request.ip)
  countCall(ip, asker?.account.uId)
  if (operation.needsSession && !asker) throw new Refusal('请先登录', code.signedOut)
  // `uId` proves nothing, and repeats what the session says. A picture on somebody else's page brings the session along, but can't know it.
  if (asker && (given.uId || operation.needsSession) && given.uId !== asker.account.uId)
    throw new Refusal('登录状态已变化，请重新登录', code.signedOut)
  const changes = asker && observe(asker.account)
  const result = await operation.run(given, asker, {
    ip,
    setSession: (token) =>
      void reply.header(
        'set-cookie',
        sessionCookie(token, { secure: request.protocol === 'https', abroad: request.headers['sec-fetch-site'] === 'cross-site' }),
      ),
  })
  if (result instanceof Written) return result
  const changed = changes?.()
  return result instanceof Otherwise ? { ...result, changed } : { errno: code.ok, payload: result, changed }
}

/** Gives every declared operation its address. */
export function mountOperations(server: FastifyInstance) {
  for (const [url, candidates] of operations) {
    server.route({
      method: ['GET', 'POST'],
      url,
      async handler(request, reply) {
        const given = { ...(request.query as Texts), ...(request.body as Texts | undefined) }
        const operation = pick(candidates, given, request.method)
        const wrap = envelope[operation?.endpoint.host ?? candidates[0]!.endpoint.host]
        // The clock of every phone follows this one; the usual date knows whole seconds only.
        reply.headers({ 'cache-control': 'no-store', 'x-now': Date.now() })
        try {
          if (!operation) throw new Refusal('暂不支持该操作')
          const answered = await answer(operation, given, request, reply)
          return answered instanceof Written ? reply.type('application/json; charset=utf-8').send(answered.text) : wrap(answered)
        } catch (error) {
          if (error instanceof Refusal) {
            counts.refusals++
            return wrap({ errno: error.errno, usermsg: error.usermsg, data: error.data })
          }
          report(url, error)
          return wrap({ errno: code.failed, usermsg: '服务开小差了，请稍后再试' })
        }
      },
    })
  }
}

/*
 * Sends operations into a server without a network, carrying the session cookie from one call to
 * the next. `signIn` sets account and cookie directly; `call` sends them along, takes over a new
 * cookie and brings two forms of reply to one.
 */
import type { FastifyInstance } from 'fastify'
import type { Endpoint, Params } from '../../protocol/endpoint'
import type { AccountId } from '../../protocol/records'
import type { ApiReply, ImReply } from '../../protocol/replies'
import { startSession } from '../../service/accounts/sessions'

/** A phone for tests: it calls operations as the app does and keeps its session. */
export class Visitor {
  cookie = ''
  uId?: AccountId

  constructor(
    readonly server: FastifyInstance,
    readonly ip = '10.1.1.1',
  ) {}

  /** Signs somebody in without asking for a code. */
  signIn(uId: AccountId) {
    this.uId = uId
    this.cookie = `session=${startSession(uId)}`
    return this
  }

  async call<In, Out>(endpoint: Endpoint<In, Out>, params: In & Params) {
    const given = new URLSearchParams()
    // Fixed values come last and win over what the caller gives. Undefined ones are left out, or
    // they would be sent as the word "undefined".
    for (const [key, value] of Object.entries({ uId: this.uId, ...params, ...endpoint.fixed }))
      if (value !== undefined) given.set(key, String(value))
    const post = endpoint.method === 'POST'
    const response = await this.server.inject({
      method: endpoint.method,
      url: `/${endpoint.path.replace(/^\//, '')}${post ? '' : `?${given}`}`,
      headers: { cookie: this.cookie, ...(post && { 'content-type': 'application/x-www-form-urlencoded' }) },
      remoteAddress: this.ip,
      ...(post && { payload: given.toString() }),
    })
    const cookie = response.headers['set-cookie']
    // Keeps the pair alone: `session=abc; Path=/` becomes `session=abc`.
    if (cookie) this.cookie = String(cookie).split(';')[0]!
    const reply = response.json<ApiReply<Out> & Partial<ImReply>>()
    // Each host has its own envelope.
    const { errno, usermsg } = reply.error ?? { errno: reply.code!, usermsg: reply.message! }
    return { ...reply, code: errno, says: usermsg }
  }
}

import { config } from '@/config'
import { storage } from '@/platform/storage'
import type { Endpoint, Params } from '../../protocol/endpoint'
import type { ApiReply, ImReply } from '../../protocol/replies'
import { request, requestIM } from './request'

type Reply<E> = E extends Endpoint<never, infer Out, infer H> ? ('im' extends H ? ImReply<Out> : ApiReply<Out>) : never
type Input<E> = E extends Endpoint<infer In, unknown> ? In : never

/** How a declared operation is called: without an argument where it needs none. */
export type Call<E> = object extends Input<E>
  ? (params?: Input<E>) => Promise<Reply<E>>
  : (params: Input<E>) => Promise<Reply<E>>

/** What every call carries beside its own parameters. */
const common = (endpoint: Endpoint<never, unknown>): Params => ({
  uId: storage.get<string>('uid'),
  ...(!endpoint.unsigned && { sig: config.sig }),
})

/** Turns declared operations into functions that ask the server. */
export function client<M extends Record<string, Endpoint<never, unknown>>>(module: M): { [K in keyof M]: Call<M[K]> } {
  const calls = Object.entries(module).map(([name, endpoint]) => {
    const send = endpoint.host === 'im' ? requestIM : request
    return [name, (params?: Params) => send(endpoint.path, { ...common(endpoint), ...params, ...endpoint.fixed }, endpoint.method)]
  })
  return Object.fromEntries(calls)
}

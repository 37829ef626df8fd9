import { config } from '@/config'
import { storage } from '@/platform/storage'
import type { Endpoint, Params } from '../../protocol/endpoint'
import { type ApiReply, code, type ImReply } from '../../protocol/replies'
import { show } from './changed'
import { request, RequestFailed, requestIM } from './request'

type Reply<E> = E extends Endpoint<never, infer Out, infer H> ? ('im' extends H ? ImReply<Out> : ApiReply<Out>) : never
type Input<E> = E extends Endpoint<infer In, unknown> ? In : never

/** How a declared operation is called: without an argument where it needs none. */
type Call<E> = object extends Input<E> ? (params?: Input<E>) => Promise<Reply<E>> : (params: Input<E>) => Promise<Reply<E>>

/** What every call carries beside its own parameters. */
const common = (endpoint: Endpoint<never, unknown>): Params => ({
  uId: storage.get<string>('uid'),
  ...(!endpoint.unsigned && { sig: config.sig }),
})

const outcomeOf = (reply: Partial<ApiReply & ImReply>) => reply.error?.errno ?? reply.code

async function ask(endpoint: Endpoint<never, unknown>, params?: Params) {
  const asker = storage.get('uid')
  const send = endpoint.host === 'im' ? requestIM : request
  const reply = await send<Partial<ApiReply & ImReply>>(
    endpoint.path,
    { ...common(endpoint), ...params, ...endpoint.fixed },
    endpoint.method,
    endpoint.patience,
  )
  // Whoever asked has signed out meanwhile: the next player on this phone must not get the answer.
  if (asker && storage.get('uid') !== asker) throw new RequestFailed(endpoint.path, 0)
  if (asker && outcomeOf(reply) === code.signedOut)
    import('@/start/notices').then(
      ({ signedOut }) => signedOut(),
      // A browser never asks again for a script that failed, but the next start does.
      () => location.reload(),
    )
  if (reply.changed) await show(reply.changed)
  return reply
}

/** Turns a declared operation into a function that asks the server. */
export const operation =
  (endpoint: Endpoint<never, unknown>) =>
  (params?: Params): Promise<unknown> =>
    ask(endpoint, params)

/** The same for a whole area. */
export const client = <M extends Record<string, Endpoint<never, unknown>>>(area: M) =>
  Object.fromEntries(Object.entries(area).map(([name, endpoint]) => [name, operation(endpoint)])) as { [K in keyof M]: Call<M[K]> }

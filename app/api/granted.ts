import { toast } from '@/components/kit/toast'
import { type ApiReply, code, type ImReply } from '../../protocol/replies'

export const NO_NETWORK = '网络状况不佳，请检查后重试'

/** How it went, and why, in the terms of either host. */
const verdict = ({ error, code: outcome, message }: Partial<ApiReply & ImReply>) =>
  error ? { outcome: error.errno, reason: error.usermsg || error.errmsg } : { outcome, reason: message }

const good: (number | undefined)[] = [code.ok, code.okToo]

/** Why the service refused, in its own words. */
export const reasonIn = (reply: Partial<ApiReply & ImReply>) => verdict(reply).reason

/** Whether the service did what was asked. */
export const isDone = (reply: Partial<ApiReply & ImReply> | undefined) => !!reply && good.includes(verdict(reply).outcome)

/** The reply, if the service did what was asked. The player hears nothing of it either way. */
export async function quietly<Reply extends ApiReply | ImReply>(call: Promise<Reply>): Promise<Reply | undefined> {
  const reply = await call.catch(() => undefined)
  return reply && isDone(reply) ? reply : undefined
}

/**
 * The reply, if the service did what was asked. Otherwise nothing, and the player has heard why:
 * in the words of the service, in `refused` when it gave none, or in `failed` when no answer came.
 */
export async function granted<Reply extends ApiReply | ImReply>(
  call: Promise<Reply>,
  refused = '操作失败，请重试',
  failed = NO_NETWORK,
): Promise<Reply | undefined> {
  const reply = await call.catch(() => undefined)
  if (!reply) return void toast(failed)
  if (isDone(reply)) return reply
  toast(verdict(reply).reason || refused)
  return undefined
}

/** What a reply of the IM host brings: nothing when it was refused, never came, or says that nothing is new. */
export const dataOf = <Data>(reply: ImReply<Data> | undefined): Data | undefined =>
  reply && isDone(reply) && reply.data !== 'ping' ? (reply.data ?? undefined) : undefined

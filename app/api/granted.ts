import { toast } from '@/components/kit/toast'
import { type ApiReply, code } from '../../protocol/replies'

const NO_NETWORK = '网络状况不佳，请检查后重试'

/**
 * The reply, if the service did what was asked. Otherwise nothing, and the player has heard why:
 * in the words of the service, in `refused` when it gave none, or in `failed` when no answer came.
 */
export async function granted<Payload>(
  call: Promise<ApiReply<Payload>>,
  refused = '操作失败，请重试',
  failed = NO_NETWORK,
): Promise<ApiReply<Payload> | undefined> {
  const reply = await call.catch(() => undefined)
  if (reply?.error?.errno === code.ok) return reply
  toast(reply ? reply.error?.usermsg || refused : failed)
  return undefined
}

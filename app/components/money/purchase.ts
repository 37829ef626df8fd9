import { granted, NO_NETWORK } from '@/api/granted'
import { statistics } from '@/api/statistics'
import { toast } from '@/components/kit/toast'
import { open } from '@/navigation'
import { newId } from '@/platform/device'
import type { Purchase as Paying } from '../../../protocol/records'
import { type ApiReply, code } from '../../../protocol/replies'
import { agreeToMix, type Mix } from './mix'
import { inquireMoney } from './purse'

/** To more diamonds; the player comes back to what they were buying. It is counted under the name of what led there. */
export function toRecharge(event?: string, details: object = {}) {
  if (event) void statistics.submit(event, { ...details })
  void open('/pages/affair/recharge/recharge?needToast=1')
}

/** Purchases that got no answer, by what was bought. The next try carries the same id, so that nobody pays twice. */
const unanswered = new Map<string, string>()

/** What is being bought at this moment. Another tap is no other purchase. */
const underWay = new Set<string>()

interface Purchase<Payload> {
  /** Exactly what is bought. */
  what: unknown
  send(paying: Paying): Promise<ApiReply<Payload>>
  /** What a refusal without words says. */
  refused: string
  /** What the player hears when no answer came. */
  failed?: string
  /** Where too little money leads. */
  poor?(usermsg: string): void
  /** Whether it can't be had any more: an offer to pay the rest otherwise would cover what comes next. */
  until?(): boolean
}

/**
 * Buys something that costs diamonds. Where gold diamonds can pay the rest, the player is asked, and the request goes out
 * again with what was agreed to. Answers only when it was bought; otherwise the player has heard why, and can try again.
 */
export async function purchase<Payload>(wish: Purchase<Payload>): Promise<ApiReply<Payload> | undefined> {
  const key = JSON.stringify(wish.what)
  if (underWay.has(key)) return undefined
  underWay.add(key)
  return buy(key, wish).finally(() => underWay.delete(key))
}

async function buy<Payload>(key: string, { send, refused, failed = NO_NETWORK, poor = () => toRecharge(), until }: Purchase<Payload>) {
  const requestId = unanswered.get(key) ?? newId()
  unanswered.set(key, requestId)
  let reply = await send({ requestId }).catch(() => undefined)
  // Without an answer it may have been paid all the same, and whoever is asked for gold diamonds wants to know what is left.
  if (reply?.error.errno !== code.ok) void inquireMoney()
  while (reply?.error.errno === code.mixedPayment) {
    const mix = reply.error.data as Mix
    if (!(await agreeToMix(mix, until))) break
    reply = await send({ requestId, agreedGold: mix.needTransGoldCoinNums }).catch(() => undefined)
  }
  if (!reply) return void toast(failed)
  unanswered.delete(key)
  const { errno, usermsg } = reply.error
  if (errno === code.mixedPayment) return undefined
  if (errno === code.tooPoor) return void poor(usermsg)
  return granted(Promise.resolve(reply), refused)
}

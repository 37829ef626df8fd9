import * as API from '@/api'
import { isDone } from '@/api/granted'
import { alert, busy } from '@/components/kit/dialogs'
import { toast, toastDone } from '@/components/kit/toast'
import type { AppleShop, Transaction } from '@/platform/pay'
import { verify } from './orders'
import { inquireMoney } from './purse'

/** Tells the makers what went wrong while paying. Receipts and account numbers stay out of it. */
const reportFailure = (kind: string, text: string) =>
  API.activity.reportPayError({ error: `时间:${new Date()}--报错情况:${kind}--报错原文:${text}` }).catch(() => undefined)

/** A step that failed: in words for the player, and for the makers. */
class Failed extends Error {
  constructor(
    message: string,
    readonly kind = '支付流程异常',
    readonly details = message,
  ) {
    super(message)
  }
}

let buying = false

async function orderFor(itemId: number): Promise<string> {
  const reply = await API.activity.createOrder({ pType: 1, itemId })
  if (!isDone(reply) || !reply.orderId) throw new Failed(reply.error.usermsg || '接口状态异常')
  return reply.orderId
}

/** Takes the money. Apple's own words for a failure are for the makers. */
async function pay(shop: AppleShop, productId: string, orderId: string): Promise<Transaction> {
  const paid = await shop
    .buy({ productid: productId, username: orderId, quantity: 1, manualFinishTransaction: true })
    .catch((error: unknown) => {
      throw new Failed('支付失败', 'API|requestPayment 支付失败', JSON.stringify({ error: String(error), productId, orderId }))
    })
  const { transactionState } = paid
  if (transactionState === '1') return paid
  throw new Failed(
    `支付状态为:${transactionState}`,
    'API|requestPayment 支付调用成功,状态码异常',
    JSON.stringify({ transactionState, productId, orderId }),
  )
}

/** Buys in Apple's shop. Answers the order once the service has credited it; what it hasn't is tried again at the next start. */
export async function buyFromApple(shop: AppleShop, itemId: number, productId: string | undefined): Promise<string | undefined> {
  if (buying) return void toast('请勿操作过快')
  buying = true
  try {
    if (!productId) throw new Failed('商品信息异常', '无法从apple获取商品列表', '')
    for (const transaction of await shop.unfinished().catch(() => [])) await busy('正在验证...', verify(shop, transaction))
    const orderId = await busy('创建订单中...', orderFor(itemId))
    const paid = await busy('支付中...', pay(shop, productId, orderId))
    const reply = await busy('正在验证...', verify(shop, paid))
    if (isDone(reply)) {
      toastDone('支付成功')
      void inquireMoney()
      return orderId
    }
    void alert({
      title: '提示',
      text: reply ? `支付验证失败：${reply.error.usermsg || '请联系客服'}` : '支付状态同步失败，请稍后检查账户余额',
    })
  } catch (error) {
    const { message, kind, details } = error instanceof Failed ? error : new Failed('支付流程异常', undefined, String(error))
    void reportFailure(kind, details)
    toast(message)
  } finally {
    buying = false
  }
}

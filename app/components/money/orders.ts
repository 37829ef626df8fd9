import * as API from '@/api'
import { isDone, quietly } from '@/api/granted'
import { alert } from '@/components/kit/dialogs'
import { toast } from '@/components/kit/toast'
import { type AppleShop, type Transaction, waysToPay } from '@/platform/pay'
import { useMyPublic } from '@/store/my_public'
import { pause } from '@/utils/time'
import { inquireMoney } from './purse'

/** Orders that this player has begun to pay. The service alone knows whether the money came. */

interface Waiting {
  orderId: string
  at: number
}
const KEY = 'waitingOrders'
/** Who has not paid by then went away. Should the money come all the same, the service credits it without being asked. */
const DAY = 86_400_000

const waiting = () => useMyPublic().getStorageWithUser<Waiting[]>(KEY) ?? []
const keep = (orders: Waiting[]) => useMyPublic().setStorageWithUser({ key: KEY, data: orders })

export const remember = (orderId: string) => keep([...waiting(), { orderId, at: Date.now() }])
export const forget = (orderId: string) => keep(waiting().filter((order) => order.orderId !== orderId))

/** What is sold for money. */
export interface ForSale {
  itemId: number
  productId?: string
  name?: string
  price?: string
}

/** What a paid order brought; nothing while the service knows of no payment. */
const bought = (orderId: string) => quietly(API.activity.getActivityresult({ orderId }))

/** Somebody who has bought a thing twice gets their money's worth, and hears of it. */
export async function tellOfReturn(orderId: string) {
  const brought = await bought(orderId)
  if (brought?.returned)
    await alert({ title: '无需重复购买', text: `这份礼包你已经有了或活动已结束，支付的金额已换成${brought.extra?.join('、')}` })
}

const PATIENCE = [0, 1000, 2000, 4000]
/** Payment services tell ours in their own time. */
export async function isConfirmed(orderId: string): Promise<boolean> {
  for (const time of PATIENCE) {
    await pause(time)
    if (!(await bought(orderId))) continue
    forget(orderId)
    return true
  }
  return false
}

/** Hands a receipt to the service. Apple may forget the purchase only after the service has credited it. */
export async function verify(shop: AppleShop, transaction: Transaction) {
  const { transactionReceipt, payment } = transaction
  const reply = await API.activity.verifyReceipt({ receipt: transactionReceipt, orderId: payment.username }).catch(() => undefined)
  if (isDone(reply)) await shop.finish(transaction).catch(console.warn)
  return reply
}

/** Whatever was paid and not credited when the app ended, is now. */
export async function pickUpOrders() {
  const { apple } = waysToPay
  for (const transaction of (await apple?.unfinished().catch(() => [])) ?? []) await verify(apple!, transaction)
  for (const { orderId, at } of waiting()) {
    const what = (await bought(orderId))?.extra?.join('、')
    if (what) toast(`充值成功，${what}已到账`, 3000, true)
    if (what || Date.now() - at > DAY) forget(orderId)
  }
  if (apple || waiting().length) void inquireMoney()
}

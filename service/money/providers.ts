import type { Order } from '../../protocol/endpoints/activity'
import { Refusal } from '../api'
import { settings } from '../settings'
import type { PlacedOrder } from './orders'

/**
 * Payment providers take real money. Each needs a merchant's account there; one that has none is not connected.
 * When WeChat or Alipay reports a payment, its connection calls `receivePayment`.
 */
interface Providers {
  wechat: { prepare(order: PlacedOrder): Promise<Pick<Order, 'weixin'>> }
  alipay: { prepare(order: PlacedOrder): Promise<Pick<Order, 'ali'>> }
  /** What Apple says that a receipt paid for; nothing when it doesn't know it. */
  apple: { check(receipt: string): Promise<{ productId: string; transaction: string } | undefined> }
}

const connected: Partial<Providers> = {}

export const connectProvider = <Name extends keyof Providers>(name: Name, provider: Providers[Name] | undefined) =>
  void (connected[name] = provider as Partial<Providers>[Name])

/** Whether players pay at the trial cashier: only as long as nobody takes real money for the same goods. */
export const isTrial = () => settings.cashier && !Object.values(connected).some(Boolean)

/** The ways to pay, by the numbers that phones know them by. */
const names = new Map<string | undefined, keyof Providers>([
  ['1', 'apple'],
  ['2', 'alipay'],
  ['3', 'wechat'],
])

/** What the payment app on the phone needs to take the money; nothing where the service isn't connected. */
export async function prepare(pType: string | undefined, order: PlacedOrder): Promise<Omit<Order, 'orderId'> | undefined> {
  const name = names.get(pType)
  if (!name) throw new Refusal('请选择支付方式')
  return name === 'apple' ? {} : connected[name]?.prepare(order)
}

export async function checkReceipt(receipt: string | undefined) {
  if (!connected.apple) throw new Refusal('Apple支付暂未开通')
  const paid = receipt && (await connected.apple.check(receipt))
  if (!paid) throw new Refusal('支付凭证无效')
  return paid
}

/*
 * Lists the payment apps that a player can choose from and has the chosen one take the money. Each
 * way picks its own part out of an order and passes it to its app in `waysToPay`; `payWith` then
 * turns the app's answer into an outcome.
 */
import type { FunctionalComponent, SVGAttributes } from 'vue'
import Wechat from '~icons/ph/wechat-logo-fill'
import Wallet from '~icons/ph/wallet-fill'
import { type PaymentApp, waysToPay, type WechatTicket } from '@/platform/pay'
import type { Order } from '../../../protocol/endpoints/activity'
import type { Outcome } from './Cashier.vue'

export interface Way {
  /** What orders call it. */
  pType: 2 | 3
  text: string
  icon: FunctionalComponent<SVGAttributes>
  color: string
  /**
   * Read once when the module loads, whereas `pay` looks the app up anew on each call.
   */
  app?: Pick<PaymentApp<never>, 'isInstalled'>
  missing: string
  /** Has the payment app take the money; nothing when the order isn't for it. */
  pay(order: Order): Promise<boolean> | undefined
}

const wechatTicket = ({
  appId,
  nonceStr,
  packageName,
  partnerId,
  prepayId,
  timeStamp,
  sign,
}: NonNullable<Order['weixin']>): WechatTicket => ({
  appid: appId,
  noncestr: nonceStr,
  package: packageName,
  partnerid: partnerId,
  prepayid: prepayId,
  timestamp: timeStamp,
  sign,
})

export const ways: Way[] = [
  {
    pType: 3,
    text: '微信支付',
    icon: Wechat,
    color: '#4be3a0',
    app: waysToPay.weixin,
    missing: '请安装微信',
    pay: ({ weixin }) => weixin && waysToPay.weixin?.pay(wechatTicket(weixin)),
  },
  {
    pType: 2,
    text: '支付宝',
    icon: Wallet,
    color: '#6aa6ff',
    app: waysToPay.ali,
    missing: '请安装支付宝',
    pay: ({ ali }) => (ali ? waysToPay.ali?.pay(ali) : undefined),
  },
]

/** How it went with a payment app on this phone. */
export async function payWith({ pay }: Way, order: Order): Promise<Outcome> {
  try {
    const took = await pay(order)
    // Nothing means that the order or the app was missing, which is a failure; a plain false means
    // that the player called it off.
    return took === undefined ? 'failed' : took ? 'paid' : 'cancelled'
  } catch {
    // A rejection ends here as well, so callers need no catch of their own.
    return 'failed'
  }
}

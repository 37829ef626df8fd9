/*
 * Answers the phone's requests around money: it lists packages, changes gold diamonds into
 * diamonds, and takes an order from placing to paying. An order is stored first, then paid through
 * a provider or the trial cashier, and the phone can ask afterwards what it brought. A receipt
 * checked here ends in `receivePayment`, which delivers once.
 */
import { activity } from '../../protocol/endpoints/activity'
import { user } from '../../protocol/endpoints/user'
import { userRecord } from '../accounts/profile'
import { Limit } from '../accounts/limits'
import { flag, Refusal, serve } from '../api'
import { passOn } from '../system/reports'
import { DAY } from '../time'
import { checkReceipt, isTrial, prepare } from './providers'
import { exchangeItems, rechargeItems } from './items'
import { book } from './ledger'
import { broughtBy, hasPaid, ownOrder, placeOrder, receivePayment } from './orders'
import { sell } from './purchase'

serve(activity.getItemlist, (_given, { account }) => ({
  itemList: { item: rechargeItems.map(({ goldCoins: _goldCoins, ...item }) => item) },
  user: { userAsset: userRecord(account, account).userAsset },
}))

serve(user.getCoinNum, (_given, { account }) => ({ coinNum: account.coins, haveRecharge: flag(hasPaid(account)) }))

serve(user.transitemlist, () => ({ itemList: { item: exchangeItems.map(({ coins: _coins, ...item }) => item) } }))

serve(user.newtrans, ({ itemId, requestId, agreedGold }, { account }) => {
  const item = exchangeItems.find((known) => known.itemId === Number(itemId))
  if (!item) throw new Refusal('商品已下架，请刷新后重试')
  const items = [{ price: { goldCoins: item.goldCoinNum }, about: {} }]
  return sell(account, { requestId, agreedGold, reason: 'exchange', what: ['exchange', item.itemId], items }, () => {
    // `sell` has already booked the gold diamonds out under the same reason, so only the diamonds
    // are added here.
    book(account, 'exchange', { coins: item.coins })
    return {}
  })
})

/** An order that is never paid takes room on the disk all the same. */
const orders = new Limit(50, DAY, '今天下单太多了，请明天再试')

serve(activity.createOrder, async ({ pType, itemId }, { account }) => {
  orders.spend(account.uId)
  const order = placeOrder(account, Number(itemId))
  const prepared = await prepare(pType, order)
  if (!prepared && !isTrial()) throw new Refusal('该支付方式暂未开通')
  // With nothing prepared this is the trial cashier, and the phone gets a page instead of a
  // provider's data.
  return { orderId: order.orderId, ...(prepared ?? { page: `/cashier/${order.orderId}` }) }
})

serve(activity.verifyReceipt, async ({ receipt, orderId }, { account }) => {
  const order = ownOrder(account, orderId)
  // A paid order needs no receipt when asked again; the phone just gets its current balance.
  if (!order.paid) {
    const { productId, transaction } = await checkReceipt(receipt)
    // Without this, a receipt for a small package would pay for a large one.
    if (productId !== order.item.productId) throw new Refusal('支付凭证与订单不符')
    // What gets stored is the transaction, in a unique column, so it can't pay for a second order.
    receivePayment(order, transaction)
  }
  return { userAsset: userRecord(account, account).userAsset }
})

/** What a paid order brought. */
serve(activity.getActivityresult, ({ orderId }, { account }) => {
  const order = ownOrder(account, orderId)
  if (!order.paid) throw new Refusal('订单尚未支付')
  return broughtBy(order)
})

serve(activity.reportPayError, ({ error = '' }, { account }) => {
  passOn(account, 'A payment failed on a phone:', error)
  return {}
})

import { weekOf } from '../time'
import { type GoodsRow, goodsTable } from './priceList'

/** What is on offer this week: from Monday on another fifth of what can be worn, in turn. */
const SHARES = 5
const rate = (price: number) => Math.floor(price * 0.7)

const isWearable = ({ kind, prices }: GoodsRow) => kind !== 'card' && prices[0] > 0
const takingTurns = goodsTable.filter(isWearable)

export const isOnOffer = (goods: GoodsRow, now = Date.now()) =>
  isWearable(goods) && takingTurns.indexOf(goods) % SHARES === weekOf(now) % SHARES

/** The prices of this moment for 7 days, 30 days and good; for a card, what each of them costs. */
export const pricesOf = (goods: GoodsRow, now = Date.now()) => (isOnOffer(goods, now) ? goods.prices.map(rate) : goods.prices)

/*
 * Answers the phone's calls for the shop and the bag. A purchase is first turned into an order,
 * which settles goods, span and count; `sell` then gets its price, a check and what to do once it
 * is paid. Cards go into the bag by the piece and everything else into the wardrobe by days, and
 * the lists read both back. Players who arrive also get the shop's dots for new goods.
 */
import { dots } from '../../protocol/dots'
import { goods as shop } from '../../protocol/endpoints/goods'
import type { Account } from '../accounts/account'
import { numberIn, Refusal, serve } from '../api'
import { together } from '../database'
import { raiseDot } from '../home/dots'
import { sell } from '../money/purchase'
import { id, oneOf } from '../shapes'
import { onArrival } from '../socket'
import { bagOf, putInBag } from './bag'
import { pricesOf } from './offers'
import { type GoodsRow, goodsTable } from './priceList'
import { goodsRecord, goodsWith, kinds, numberOf } from './records'
import { validity } from './validity'
import { goodsCalled, own, ownsUntil, takeOff, wardrobeOf, wear } from './wardrobe'

/** The shop and the bag. Prices are those of the moment at which somebody pays. */

serve(shop.getGoodsType, () => ({ typeList: Object.values(kinds).map(({ type, name }) => ({ type, name })) }))

serve(shop.getGoodsList, (_given, { account }) => {
  // What ran out lately is still in here and shows as such; what was never owned gets empty words.
  const owned = new Map(wardrobeOf(account).map(({ goods, until }) => [goods, validity(until)]))
  return { goodsList: goodsTable.map((goods) => goodsRecord(account, goods, { time_show: owned.get(goods.picture) ?? '', nums: 0 })) }
})

serve(shop.bagList, (_given, { account }) => {
  // A bag also holds gifts. They have no row in the table of goods, so they find nothing here and
  // drop out below.
  const cards = bagOf(account)
    .map(({ thing, count, until }) => ({ goods: goodsTable.find(({ picture }) => picture === thing), count, until }))
    // Gifts are given from the gift panel.
    .flatMap(({ goods, count, until }) => (goods ? goodsRecord(account, goods, { time_show: validity(until), nums: count }) : []))
  const worn = wardrobeOf(account).map(({ goods, until }) =>
    goodsRecord(account, goodsCalled(goods), { time_show: validity(until), nums: 1 }),
  )
  return { bagList: [...worn, ...cards] }
})

/**
 * By `time_type` less 1. The 0 is what `own` takes as for good.
 */
const DAYS = [7, 30, 0] as const
const CARDS = [1, 5, 10]
const FOREVER = 3

interface Order {
  goods: GoodsRow
  span: number
  count: number
}

function orderOf(goodsId: number, span: number, count: number): Order {
  const goods = goodsWith(goodsId)
  if (!goods) throw new Refusal('商品已下架，请刷新后重试')
  // Cards are sold under span 3 alone, in packs of 1, 5 or 10; anything else one at a time.
  if (goods.kind === 'card' ? span !== FOREVER || !CARDS.includes(count) : count !== 1) throw new Refusal('请选择购买数量')
  return { goods, span, count }
}
/**
 * Five cards cost 180 * 5 = 900, a month of a frame at 128 a week 384.
 */
const priceOf = ({ goods, span, count }: Order) => pricesOf(goods)[span - 1]! * count

/** Refuses what can't be had, or not for the price that the phone showed. */
function check(account: Account, order: Order, shown: number) {
  const price = priceOf(order)
  if (!price) throw new Refusal('该商品不可购买')
  // 0 means for good. Days that are still running don't stand in the way, as more can be added,
  // and cards are never found here because they lie in the bag.
  if (ownsUntil(account, order.goods.picture) === 0) throw new Refusal('你已经永久拥有，无需再次购买')
  // A price that has gone down since is accepted, and the lower one is paid.
  if (price > shown) throw new Refusal('价格有变化，请确认后重新购买')
}

serve(
  shop.buyGoods,
  { goods_id: id, time_type: oneOf(1, 2, 3), goods_count: id, price: numberIn, requestId: (text) => text, agreedGold: (text) => text },
  ({ goods_id, time_type, goods_count, price: shown, requestId, agreedGold }, { account }) => {
    const order = orderOf(goods_id, time_type, goods_count)
    const { goods, count } = order
    const isCard = goods.kind === 'card'
    const days = DAYS[time_type - 1]!
    const price = priceOf(order)
    const items = [
      { price: goods.gold ? { goldCoins: price } : { coins: price }, about: { goods: goods.picture, ...(isCard ? { count } : { days }) } },
    ]
    const sale = { requestId, agreedGold, reason: 'goods', what: ['goods', goods_id, time_type, count], items } as const
    return sell(account, { ...sale, check: () => check(account, order, shown) }, () => {
      if (isCard) putInBag(account, goods.picture, count)
      else own(account, goods.picture, days)
      return {}
    })
  },
)

serve(shop.useGoods, { goods_id: id, type: oneOf(1, 2) }, ({ goods_id, type }, { account }) => {
  const goods = goodsWith(goods_id)
  if (!goods || goods.kind === 'card') throw new Refusal('该物品不能装扮')
  // Taking off needs no owner's check, since it leaves alone what isn't worn. `wear` doesn't look
  // at ownership itself, so that happens here, against `undefined`: 0 is owned for good.
  if (type === 2) takeOff(account, goods.picture)
  else if (ownsUntil(account, goods.picture) === undefined) throw new Refusal('你还没有它，或者它已过期')
  else wear(account, goods.picture)
  return {}
})

/** Each new thing is pointed out once. */
const newGoods = goodsTable.filter(({ isNew }) => isNew).map(numberOf)
// By their places in the table these are now 1, 20 and 29.
onArrival((account) => together(() => newGoods.forEach((number) => raiseDot(account, dots.shop, number))))

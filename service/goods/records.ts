/*
 * Turns a row of the price list into the record that shop and bag send to the phone. The row gives
 * name, currency and full prices, `offers` the prices of the week, and `wardrobe` whether the
 * player wears it. What differs between the two lists, the words for the time left and the number
 * held, comes from the caller.
 */
import type { Goods } from '../../protocol/endpoints/goods'
import type { Account } from '../accounts/account'
import { flag } from '../api'
import { isOnOffer, pricesOf } from './offers'
import { type GoodsRow, goodsTable } from './priceList'
import { isWorn } from './wardrobe'

/** Goods as shop and bag list them. */

/** Each kind with its number and its tab, and what is told of its goods. */
export const kinds: Record<GoodsRow['kind'], { type: number; name: string; desc: string }> = {
  frame: { type: 1, name: '头像框', desc: '戴在头像上，房间里和个人主页都看得到' },
  entrance: { type: 3, name: '进场名片', desc: '进入房间时，带着你的名字登场' },
  room: { type: 4, name: '房间背景', desc: '你开的房间从这里开始，全场玩家可见' },
  effect: { type: 5, name: '进场特效', desc: '进入房间时为你播放一次' },
  speak: { type: 8, name: '声纹', desc: '发言时在头像周围亮起' },
  card: { type: 7, name: '道具', desc: '发言时间不够用时，代替200钻石加时一次' },
}

/** The number of goods: their place in the table, from 1. */
export const numberOf = (goods: GoodsRow) => goodsTable.indexOf(goods) + 1
/**
 * Undoes `numberOf`: 1 is the first row, and 0 or a number past the end finds nothing. A row put
 * in the middle of the table shifts the numbers of all that follow.
 */
export const goodsWith = (id: number): GoodsRow | undefined => goodsTable[id - 1]

function pictures({ kind, picture, moves }: GoodsRow) {
  if (kind === 'room') return { goods_thumb: `/goods/${picture}-night.svg`, goods_resources: `/goods/${picture}-night.svg` }
  const still = `/goods/${picture}.svg`
  // A still frame or a card shows its picture in both places; the rest name their animation.
  const isStill = kind === 'card' || (kind === 'frame' && !moves)
  return { goods_thumb: still, goods_resources: isStill ? still : `/svga/${picture}.svga` }
}

const none = { 7: 0, 30: 0, forever: 0 }
const spans = ([week, month, forever]: readonly number[]) => ({ 7: week!, 30: month!, forever: forever! })
/**
 * Puts the span behind the name: `goods_price` becomes `goods_price_7`, `goods_price_30` and
 * `goods_price_forever`.
 */
const named = <Name extends string>(name: Name, prices: typeof none) =>
  Object.fromEntries(Object.entries(prices).map(([span, price]) => [`${name}_${span}`, price])) as Record<
    `${Name}_${keyof typeof none}`,
    number
  >

/** One thing for one player, with the prices of this moment. */
export function goodsRecord(account: Account, goods: GoodsRow, held: Pick<Goods, 'time_show' | 'nums'>): Goods {
  const { kind, name, prices, gold, isNew, isHot, fullScreen } = goods
  const { type, desc } = kinds[kind]
  // On offer, a price of 128 stays in its own field and 89 goes into the activity price.
  const offered = isOnOffer(goods)
  return {
    goods_id: numberOf(goods),
    type,
    name,
    desc,
    ...pictures(goods),
    pay_type: gold ? 2 : 1,
    is_activity: flag(offered),
    activity_string: offered ? '限时' : '',
    is_new: flag(isNew),
    is_hot: flag(isHot),
    ...named('goods_price', gold ? none : spans(prices)),
    ...named('goods_gold_price', gold ? spans(prices) : none),
    ...named('goods_activity_price', offered ? spans(pricesOf(goods)) : none),
    is_equip: flag(isWorn(account, goods.picture)),
    wh_num: 0,
    is_full: flag(fullScreen),
    ...held,
  }
}

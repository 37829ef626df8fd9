import { plusLocalURL } from '@/resources/cache'
import type { Goods } from '../../../protocol/endpoints/goods'

/** What goods are, cost and look like, in shop and bag alike. */

export const kinds = { entrance: 3, effect: 5, place: 4, card: 7, speak: 8 } as const
const frames: readonly number[] = [1, 10, 11, 12]
export const isFrame = ({ type }: Goods) => frames.includes(type)
export const isCard = ({ type }: Goods) => type === kinds.card
/** It comes in from the left, with its hero ahead. */
export const isEntrance = ({ type }: Goods) => type === kinds.entrance
export const isPlace = ({ type }: Goods) => type === kinds.place

export const OVER = '已过期'
export const moves = ({ goods_resources }: Goods) => goods_resources.includes('.svga')

/** Pictures and animations lie on the phone already, or come from where the service says. */
export const withOwnFiles = (goods: Goods): Goods => ({
  ...goods,
  goods_thumb: plusLocalURL('goods', goods.goods_thumb),
  goods_resources: plusLocalURL(moves(goods) ? 'svga' : 'goods', goods.goods_resources),
})

export const currency = ({ pay_type }: Goods) => (pay_type === 2 ? 'gold' : 'diamond')

const spans = ['7', '30', 'forever'] as const
type Span = (typeof spans)[number]
const usual = (goods: Goods, span: Span) => goods[`${goods.pay_type === 2 ? 'goods_gold_price' : 'goods_price'}_${span}`]
const now = (goods: Goods, span: Span) => (goods.is_activity ? goods[`goods_activity_price_${span}`] : usual(goods, span))

/** What a tile says: for a week, or for one card. Without a usual price it is not for sale. */
export const priceOf = (goods: Goods) => ({ price: now(goods, '7'), before: goods.is_activity ? usual(goods, '7') : 0 })
export const isSold = (goods: Goods | undefined) => Boolean(goods && usual(goods, '7'))

export interface Choice {
  text: string
  price: number
  time_type: 1 | 2 | 3
  goods_count: number
}
/** The three ways to buy something: for how long, or how many. Each says what will be charged. */
export const choicesOf = (goods: Goods): Choice[] =>
  isCard(goods)
    ? [1, 5, 10].map((count) => ({ text: `${count}张`, price: now(goods, 'forever') * count, time_type: 3, goods_count: count }))
    : spans.map((span, at) => ({
        text: ['7天', '30天', '永久'][at]!,
        price: now(goods, span),
        time_type: (at + 1) as 1 | 2 | 3,
        goods_count: 1,
      }))

/*
 * Offers the goods endpoints as server calls, with a default count for `buyGoods`.
 */
import { goods as endpoints } from '../../protocol/endpoints/goods'
import { client } from './call'

const calls = /* @__PURE__ */ client(endpoints)
type Buying = Parameters<typeof calls.buyGoods>[0]

/**
 * Copied into a new object, so `calls.buyGoods` stays the plain call that the wrapper needs. A
 * count of 0 also becomes 1.
 */
export const goods = /* @__PURE__ */ Object.assign({}, calls, {
  /** One piece unless said otherwise. */
  buyGoods: (buying: Omit<Buying, 'goods_count'> & Partial<Buying>) => calls.buyGoods({ ...buying, goods_count: buying.goods_count || 1 }),
})

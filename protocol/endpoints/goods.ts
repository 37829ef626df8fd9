import { main, type None } from '../endpoint'
import type { Flag, Purchase } from '../records'

/** The shop and the bag. */
export const goods = {
  getGoodsType: main<None, { typeList: { type: number; name: string }[] }>('GET /mall/typelist'),
  getGoodsList: main<None, { goodsList: Goods[] }>('GET /mall/shoplist'),
  /** For 7 days (1), 30 days (2) or good (3), and for no more than the `price` that the player saw. */
  buyGoods: main<{ goods_id: number; time_type: 1 | 2 | 3; goods_count: number; price: number } & Purchase>('GET /mall/buy'),
  /** 1 puts on, 2 takes off. */
  useGoods: main<{ goods_id: number; type: 1 | 2 }>('GET /u/userbagequip'),
  bagList: main<None, { bagList: Goods[] }>('GET /u/userbag'),
}

type Span = '7' | '30' | 'forever'
type Prices = Record<`goods_price_${Span}` | `goods_gold_price_${Span}` | `goods_activity_price_${Span}`, number>

export interface Goods extends Prices {
  goods_id: number
  /** Kind: 1 and 10 to 12 frames, 3 entrance card, 4 room background, 5 entrance effect, 7 used up one by one, 8 speaking ring. */
  type: number
  name: string
  desc: string
  goods_thumb: string
  goods_resources: string
  /** 1 diamonds, 2 gold diamonds. */
  pay_type: 1 | 2
  is_activity: Flag
  activity_string: string
  is_new: Flag
  is_hot: Flag
  time_show: string
  is_equip: Flag
  nums: number
  wh_num: number
  is_full: Flag
}

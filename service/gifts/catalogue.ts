/*
 * Turns the price list into gift records once, when the module loads, and finds one by its number.
 */
import type { Gift } from '../../protocol/endpoints/game'
import { flag } from '../api'
import { type GiftRow, gifts } from '../goods/priceList'
import { type Price, worth } from '../money/prices'

/** The gifts as players see them. Each is worth as much charm as it costs diamonds. */

export const priceOf = ({ price, gold }: GiftRow): Price => (gold ? { goldCoins: price } : { coins: price })

/**
 * The id is the place in the price list, so moving a row there changes the ids of gifts.
 */
const record = (row: GiftRow, at: number): Gift => ({
  gift_id: at + 1,
  name: row.name,
  pic_thumb: `/gift/${row.picture}.svg`,
  pic_url: row.plays === undefined ? '' : `/svga/gift-${row.picture}.svga`,
  isSvga: flag(row.plays !== undefined),
  is_full: row.plays ?? 0,
  is_gold_coin_gift: flag(row.gold),
  coin_num: row.gold ? 0 : row.price,
  gold_coin_num: row.gold ? row.price : 0,
  charm_num: worth(priceOf(row)),
})

export const catalogue = gifts.map((row, at) => ({ row, gift: record(row, at) }))
/**
 * Id 1 is entry 0. An id of 0, NaN or one past the end finds undefined.
 */
export const giftById = (id: number) => catalogue[id - 1]

/*
 * Brings charges and gifts, sent or received, into one shape of bill line, so that one list can
 * show them all. Each entry of `bills` loads the lines that follow the last one given, and its
 * promise rejects when the reply has no list.
 */
import * as API from '@/api'
import type { Charge, Donation } from '../../../../protocol/endpoints/activity'

/** A line of a bill, whatever it was for. */
export interface Bill {
  id: string | number
  date: string
  text: string
  /** The gift, and how many. */
  picture?: string
  count?: number
  /** In gold diamonds, or in what gifts earn. Free things have none. */
  amount?: string
  of: 'gold' | 'wealth'
}

const SIZE = 30
/**
 * The page number stays 1: the id of the last line moves the window, and the first call goes
 * without it.
 */
const since = (last?: Bill) => ({ page: 1, pageNum: SIZE, ...(last && { before: last.id }) })

const ofCharge = ({ order_id, create_date, name, type, buff_num }: Charge): Bill => ({
  id: order_id,
  date: create_date,
  text: name,
  amount: type === 2 ? undefined : `+${buff_num}`,
  of: 'gold',
})
/**
 * Sign and unit are fixed for each list: 20 coins read `-20` among sent gifts and `+20` among
 * received ones.
 */
const ofGift =
  (sign: '+' | '-', of: Bill['of']) =>
  (gift: Donation): Bill => ({
    id: gift.donate_id,
    date: gift.donate_date,
    text: gift.show_user_name,
    picture: gift.gift_thumb,
    count: gift.gift_num,
    amount: Number(gift.wealth_status) === 1 ? `${sign}${gift.gold_coin_num}` : undefined,
    of,
  })

/** A refusal is no empty list. */
function rowsIn<Row>(list: Row[] | undefined): Row[] {
  // An empty array passes; only a missing one throws.
  if (!list) throw new Error('No bills')
  return list
}
const gifts = (type: 1 | 2, read: (gift: Donation) => Bill) => async (last?: Bill) =>
  rowsIn((await API.activity.getDonaterecord({ ...since(last), type })).charmList).map(read)

export const bills: { key: string; text: string; load(last?: Bill): Promise<Bill[]> }[] = [
  {
    key: 'charge',
    text: '充值明细',
    load: async (last) => rowsIn((await API.activity.getChargerecord(since(last))).chargeList).map(ofCharge),
  },
  { key: 'sent', text: '送礼明细', load: gifts(2, ofGift('-', 'gold')) },
  { key: 'received', text: '收礼明细', load: gifts(1, ofGift('+', 'wealth')) },
]
/**
 * Equals the size asked for, so a shorter page can be told from a full one.
 */
export const pageSize = SIZE

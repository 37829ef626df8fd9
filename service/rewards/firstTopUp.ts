/*
 * Sells a pack once per account and hands out its rewards over three days. Payment writes one row
 * with the day it came in, and both the view of the pack and the claiming handler count from that
 * day. What has been taken is kept apart, as one claim for each day of the pack, so both have to
 * name it through claimOf.
 */
import { activity } from '../../protocol/endpoints/activity'
import type { FirstTopUp, FirstTopUpDay } from '../../protocol/socket'
import type { Account } from '../accounts/account'
import { flag, Refusal, serve } from '../api'
import { db, row, run } from '../database'
import { addOffer, onPaid } from '../money/orders'
import { dayOf } from '../time'
import { hasClaimed, once } from './once'
import { give } from './rewards'

/** The pack for a first payment: gold diamonds at once, and something more on each of three days. */
const days: Record<string, number>[] = [
  { coins: 100, flower: 20, kiss: 3 },
  { coins: 150, kiss: 5, ring: 1 },
  { coins: 200, wish: 1, car: 1 },
]

db.exec('create table if not exists firstTopUps (uId text primary key references accounts on delete cascade, day integer not null)')
const boughtOn = ({ uId }: Account) => row<{ day: number }>('select day from firstTopUps where uId = ?', uId)?.day

const KIND = 'firstTopUp'
const item = {
  kind: KIND,
  itemId: 201,
  productId: 'quelmora.first',
  name: '首充三天礼包',
  price: '6',
  image: '',
  activityStr: '',
  goldCoins: 6,
}
addOffer({
  ...item,
  check(account) {
    if (boughtOn(account) !== undefined) throw new Refusal('首充礼包只能购买一次')
  },
})
onPaid(KIND, ({ uId }, { item: { name } }) => {
  // The primary key allows one row per account: a further payment changes nothing, the first day
  // stays the base, and undefined is returned instead of the name.
  const { changes } = run('insert or ignore into firstTopUps values (?, ?)', uId, dayOf())
  return changes ? [name] : undefined
})

const claimOf = (day: number) => `first top-up ${day}`
const names = ['第一天', '第二天', '第三天']

const dayRecord = (rewards: Record<string, number>, at: number): FirstTopUpDay => ({
  id: at + 1,
  name: names[at]!,
  coin_nums: rewards.coins ?? 0,
  xh_nums: rewards.flower ?? 0,
  fw_nums: rewards.kiss ?? 0,
  zj_nums: rewards.ring ?? 0,
  xy_nums: rewards.wish ?? 0,
  pc_nums: rewards.car ?? 0,
  hh_nums: rewards.castle ?? 0,
})
const charge_bonus_list = Object.fromEntries(days.map((rewards, at) => [at + 1, dayRecord(rewards, at)]))

/** The pack for whoever has not bought it, or can take something out of it today. */
export function packFor(account: Account, today = dayOf()): FirstTopUp | undefined {
  const bought = boughtOn(account)
  // Counted from 1. When all three are claimed, findIndex gives -1 and this becomes 0, which hides
  // a bought pack.
  const next = days.findIndex((_rewards, at) => !hasClaimed(account, claimOf(at + 1))) + 1
  // Bought on day 100 with the first reward taken, next is 2, so the pack stays hidden until day
  // 101.
  if (bought !== undefined && (!next || today < bought + next - 1)) return undefined
  const { itemId, productId, price } = item
  return {
    item: { itemId, productId, priceStr: `￥${price}` },
    show_data_tag: next,
    charge_bonus_list,
    buy_status: flag(bought !== undefined),
  }
}

serve(activity.getFirstchargereceive, ({ id }, { account }) => {
  // A missing or odd id becomes NaN or a place outside the list, so rewards is undefined and the
  // request is refused.
  const day = Number(id)
  const rewards = days[day - 1]
  const bought = boughtOn(account)
  if (!rewards || bought === undefined) throw new Refusal('还没有可以领取的奖励')
  // Only coming too early is refused; a reward can be taken late.
  if (dayOf() < bought + day - 1) throw new Refusal(`${names[day - 1]}的奖励还没到时间，到时再来`)
  once(account, claimOf(day), () => give(account, rewards, 'firstTopUp', { task: claimOf(day) }))
  return {}
})

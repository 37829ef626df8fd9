import { activity, type PassReward } from '../../protocol/endpoints/activity'
import type { Account } from '../accounts/account'
import { onVisit } from '../accounts/visits'
import { flag, numberIn, Refusal, serve } from '../api'
import { chance, weighted } from '../chance'
import { db, row, rows, run, together } from '../database'
import { addOffer, onPaid } from '../money/orders'
import { keepPack } from '../rewards/keeping'
import { asWords } from '../rewards/names'
import { hasClaimed, once } from '../rewards/once'
import { give, listed, type Rewards } from '../rewards/rewards'
import { onArrival } from '../socket'
import { dayOf, inChina, startOf } from '../time'
import { readEach } from '../trouble'

/**
 * The pass: fourteen days, and a reward for each of seven on which somebody is here. Money opens a second row, and more money
 * doubles that. Everybody has their own, which begins when they first come in a quarter, so that nobody pays for days that are over.
 */
const DAYS = 14
type Counted = Readonly<Record<string, number>>
const free: readonly Counted[] = [
  { coins: 20 },
  { flower: 5 },
  { coins: 30 },
  { kiss: 3 },
  { coins: 50 },
  { 'card-time': 1 },
  { 'frame-blossom': 7 },
]
const paid: readonly Counted[] = [
  { coins: 60 },
  { wish: 1 },
  { coins: 100 },
  { 'speak-stars': 7 },
  { coins: 100 },
  { tea: 5 },
  { 'frame-blaze': 30 },
]
/** What the super bag holds: the diamonds and one of the others, by its share of a hundred. */
const SUPER: Rewards = { coins: 1000 }
const surprises: readonly [share: number, rewards: Rewards][] = [
  [40, { 'frame-wings': 7 }],
  [30, { 'frame-blaze': 7 }],
  [20, { 'card-time': 3 }],
  [10, { boat: 1 }],
]

db.exec(`create table if not exists passes (
  uId text not null references accounts on delete cascade,
  start integer not null,
  days integer not null default 0,
  lastDay integer not null default 0,
  opened integer not null default 0,
  doubled integer not null default 0,
  primary key (uId, start)
) without rowid`)

interface Pass {
  start: number
  days: number
  lastDay: number
  opened: 0 | 1
  doubled: 0 | 1
}
/** The one of this day: a clock that was ahead for a while may have begun a later one. */
const latest = ({ uId }: Account, today = dayOf()) =>
  row<Pass>('select start, days, lastDay, opened, doubled from passes where uId = ? and start <= ? order by start desc limit 1', uId, today)

const quarterOf = (day: number) => {
  const date = inChina(startOf(day))
  return date.getUTCFullYear() * 4 + Math.floor(date.getUTCMonth() / 3)
}
const isOver = ({ start }: Pass, today = dayOf()) => today >= start + DAYS

const twice = (rewards: Counted): Counted => Object.fromEntries(Object.entries(rewards).map(([what, amount]) => [what, amount * 2]))

/** Each reward by its number: those of the free row, then those of the paid one. */
const claimOf = ({ start }: Pass, id: number) => `pass ${start} ${id}`
const dayOfReward = (id: number) => ((id - 1) % free.length) + 1
const isPaid = (id: number) => id > free.length
const worthOf = ({ doubled }: Pass, id: number): Rewards => {
  const rewards = [...free, ...paid][id - 1]!
  return isPaid(id) && doubled ? twice(rewards) : rewards
}
const paidIds = paid.map((_rewards, at) => free.length + at + 1)

/** What was paid for and earned, and never taken, comes by itself once the next pass begins. */
function settle(account: Account, pass: Pass) {
  for (const id of pass.opened ? paidIds : [])
    if (dayOfReward(id) <= pass.days)
      once(account, claimOf(pass, id), () => keepPack(account, 'BonusNotice', `荣耀签到第${dayOfReward(id)}天`, worthOf(pass, id), 'pass'))
}

/** The pass of now; a day on which somebody is here counts by itself. */
function passOf(account: Account): Pass {
  const today = dayOf()
  const before = latest(account, today)
  if (before && (before.lastDay >= today || (isOver(before, today) && quarterOf(today) <= quarterOf(before.start)))) return before
  return together(() => {
    const { uId } = account
    if (before && isOver(before, today)) settle(account, before)
    const start = before && !isOver(before, today) ? before.start : today
    const more = `on conflict do update set days = min(days + 1, ${free.length}), lastDay = excluded.lastDay`
    run(`insert into passes (uId, start, days, lastDay) values (?, ?, 1, ?) ${more}`, uId, start, today)
    return latest(account, today)!
  })
}
const count = (account: Account) => void passOf(account)
onArrival(count)
onVisit(count)

const canTake = (account: Account, pass: Pass, id: number) =>
  dayOfReward(id) <= pass.days && (!isPaid(id) || pass.opened) && !hasClaimed(account, claimOf(pass, id))

/** Whether the pass has something for somebody now. */
export function hasPass(account: Account) {
  const pass = passOf(account)
  return (!isOver(pass) && !pass.doubled) || [...free, ...paid].some((_rewards, at) => canTake(account, pass, at + 1))
}

const WINNERS = 20
const winners = () =>
  readEach(
    'Order',
    rows<{ id: string; nickName: string; brought: string }>(
      'select orderId as id, nickName, brought from orders join accounts using (uId) where itemId = ? and paidAt > 0 and returned = 0 order by paidAt desc limit ?',
      superBag.itemId,
      WINNERS,
    ),
    ({ nickName, brought }) => `${nickName}开启超级福袋，获得${(JSON.parse(brought) as string[]).at(-1)}`,
  )

function show(account: Account, pass: Pass, id: number): PassReward {
  const { kind, name, picture, count, days } = listed([...free, ...paid][id - 1]!)[0]!
  return {
    bonus_id: id,
    type: kind === 'coins' ? 1 : 2,
    nums: count,
    relation_name: days ? `${name}${days}天` : name,
    relation_source: picture,
    receive_status: flag(hasClaimed(account, claimOf(pass, id))),
    double_status: flag(isPaid(id) && pass.doubled),
    lock_status: flag(isPaid(id) && !pass.opened),
  }
}

serve(activity.getSignbonuslist, (_given, { account }) => {
  const pass = passOf(account)
  const last = inChina(startOf(pass.start + DAYS - 1))
  return {
    freeBonusList: free.map((_rewards, at) => show(account, pass, at + 1)),
    payBonusList: paidIds.map((id) => show(account, pass, id)),
    winList: winners(),
    days: pass.days,
    daysLeft: Math.max(0, pass.start + DAYS - dayOf()),
    end: `${last.getUTCMonth() + 1}月${last.getUTCDate()}日`,
    surprises: surprises.map(([share, rewards]) => {
      const [reward] = listed(rewards)
      return { name: asWords(reward!), picture: reward!.picture, share }
    }),
  }
})

serve(activity.getSignwarorder, ({ bonus_id }, { account }) => {
  const id = numberIn(bonus_id)
  const pass = passOf(account)
  if (![...free, ...paid][id - 1]) throw new Refusal('奖励不存在')
  if (isPaid(id) && !pass.opened) throw new Refusal('开启进阶版后可以领取')
  if (dayOfReward(id) > pass.days) throw new Refusal(`登录满${dayOfReward(id)}天后可以领取`)
  const task = `荣耀签到第${dayOfReward(id)}天`
  if (!once(account, claimOf(pass, id), () => give(account, worthOf(pass, id), 'pass', { task }))) throw new Refusal('奖励已经领取过了')
  return {}
})

const item = { image: '', activityStr: '', goldCoins: 0 }
const unlock = { ...item, kind: 'pass', itemId: 311, productId: 'quelmora.pass', name: '荣耀签到进阶版', price: '1' }
const superBag = { ...item, kind: 'superBag', itemId: 312, productId: 'quelmora.pass.super', name: '超级福袋', price: '6' }

const check = (what: 'opened' | 'doubled') => (account: Account) => {
  const pass = passOf(account)
  if (isOver(pass)) throw new Refusal('活动已经结束')
  if (pass[what]) throw new Refusal('你已购买此礼包，请勿重复购买')
}
addOffer({ ...unlock, check: check('opened') })
addOffer({ ...superBag, check: check('doubled') })

serve(activity.getWarorderlist, (_given, { account }) => {
  const pass = passOf(account)
  const shown = [
    { ...unlock, payStatus: pass.opened },
    { ...superBag, payStatus: pass.doubled },
  ]
  return {
    itemList: { item: shown.map(({ itemId, productId, name, price, payStatus }) => ({ itemId, productId, name, price, payStatus })) },
  }
})

/** The pass that an order was for, if money can still do something about it. */
function passFor(account: Account, at: number) {
  const pass = latest(account)
  return pass && !isOver(pass) && dayOf(at) >= pass.start ? pass : undefined
}
const mark = ({ uId }: Account, { start }: Pass, columns: string) =>
  run(`update passes set ${columns} where uId = ? and start = ?`, uId, start)

onPaid('pass', (account, { at, item: { name } }) => {
  const pass = passFor(account, at)
  if (!pass || pass.opened) return undefined
  mark(account, pass, 'opened = 1')
  return [name]
})

onPaid('superBag', (account, { orderId: order, at }) => {
  const pass = passFor(account, at)
  if (!pass || pass.doubled) return undefined
  mark(account, pass, 'opened = 1, doubled = 1')
  const [, surprise] = weighted(surprises, ([share]) => share, chance())
  const given = [...give(account, SUPER, 'recharge', { order }), ...give(account, surprise, 'recharge', { order })]
  // What was taken before is topped up.
  for (const id of paidIds)
    if (hasClaimed(account, claimOf(pass, id))) give(account, worthOf(pass, id), 'pass', { task: '荣耀签到双倍补发' })
  return given.map(asWords)
})

import { afterAll, afterEach, beforeEach, expect, it, vi } from 'vitest'
import { activity } from '../../protocol/endpoints/activity'
import type { Account } from '../accounts/account'
import { follow } from '../accounts/follows'
import { createPlayer } from '../accounts/newPlayer'
import { rows, run } from '../database'
import { addFeat } from '../feats/feats'
import { countOf } from '../goods/bag'
import { createServer } from '../http/server'
import { differences } from '../money/audit'
import { findOrder, placeOrder, receivePayment } from '../money/orders'
import '../operations'
import * as socket from '../socket'
import { Visitor } from '../../tests/unit/visitor'
import { addDraws, drawsOf } from './draws'
import { luckyWheels, newYear, prizeAt } from './wheels'

const server = await createServer({ live: false })
afterAll(() => server.close())
const china = (time: string) => Date.parse(`${time}+08:00`)
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: china('2026-05-18T12:00:00') }))
afterEach(() => void vi.useRealTimers())

function player(more: Partial<Account> = {}) {
  const account = createPlayer({ registered: 1, nickName: '小满', ...more })
  const phone = new Visitor(server).signIn(account.uId)
  const buy = (itemId: number) => pay(placeOrder(account, itemId).orderId)
  const pay = async (orderId: string) => {
    receivePayment(findOrder(orderId)!, `receipt ${orderId}`)
    return phone.call(activity.getActivityresult, { orderId })
  }
  return { account, phone, buy, pay }
}
const draw = (requestId: string) => ({ raffle_nums: 1, requestId }) as const

it('draws a prize for each draw, and the same one again when the answer was lost', async () => {
  const { account, phone } = player()
  expect((await phone.call(activity.getNewyearraffle, draw('none'))).says).toBe('抽奖次数不够')
  addDraws(account, { free: 2 })
  expect((await phone.call(activity.getNewyearraffle, { ...draw('ten'), raffle_nums: 10 as 1 })).code).toBe(500)
  const first = await phone.call(activity.getNewyearraffle, draw('one'))
  const again = await phone.call(activity.getNewyearraffle, draw('one'))
  expect(again.raffleList).toEqual(first.raffleList)
  expect(drawsOf(account)).toBe(1)
  const { turnTableList, surplusRaffleCount } = await phone.call(activity.getNewyearturntable, {})
  expect([turnTableList!.some(({ id }) => id === first.raffleList![0]!.id), surplusRaffleCount]).toEqual([true, 1])
  expect((await phone.call(activity.getNewyeartypeactivity, { id: 99 })).says).toBe('活动已经结束')
})

it('ends free draws at midnight, and keeps what was paid for', async () => {
  const { account, phone, buy } = player()
  const { goldCoins } = account
  vi.setSystemTime(china('2026-05-18T23:59:00'))
  addDraws(account, { free: 3 })
  expect(await buy(302)).toMatchObject({ extra: ['城堡×1', '鲜花×5', '10次抽奖'], returned: 0 })
  expect([drawsOf(account), countOf(account, 'castle'), account.goldCoins]).toEqual([13, 1, goldCoins])
  vi.setSystemTime(china('2026-05-19T00:01:00'))
  expect(drawsOf(account)).toBe(10)
  expect((await phone.call(activity.getNewyeartyperaffle, draw('paid'))).code).toBe(200)
  expect(drawsOf(account)).toBe(9)
})

it('gives each wheel the chances that its rules name', () => {
  for (const wheel of luckyWheels) expect(wheel.prizes.reduce((sum, { chance }) => sum + chance, 0)).toBe(1000)
  const won = Array.from({ length: 1000 }, (_, draws) => prizeAt(newYear, draws / 1000).id)
  expect(newYear.prizes.map(({ id }) => won.filter((other) => other === id).length)).toEqual(newYear.prizes.map(({ chance }) => chance))
})

it('pays a draw for each small task, once a day', async () => {
  const { account, phone } = player()
  const claim = async (taskId: number) => (await phone.call(activity.getTaskreceivereward, { taskId })).code
  expect(await claim(58)).toBe(500)
  addFeat(account, 'played', {} as never)
  expect(await Promise.all([claim(57), claim(58), claim(58)])).toEqual([200, 200, 500])
  expect(drawsOf(account)).toBe(2)
  vi.setSystemTime(china('2026-05-19T08:00:00'))
  expect([drawsOf(account), await claim(57), await claim(58)]).toEqual([0, 200, 500])
})

it('has a pass for each quarter: days, the paid row, the top-up, and what comes by itself', async () => {
  const { account, phone, buy, pay } = player()
  const day = 86_400_000
  const start = Date.now()
  const pass = () => phone.call(activity.getSignbonuslist, {})
  const claim = async (bonus_id: number) => (await phone.call(activity.getSignwarorder, { bonus_id })).says
  expect(await pass()).toMatchObject({ days: 1, daysLeft: 14, end: '5月31日' })
  const { coins, goldCoins } = account
  expect([await claim(1), await claim(1), await claim(2), await claim(8)]).toEqual([
    '',
    '奖励已经领取过了',
    '登录满2天后可以领取',
    '开启进阶版后可以领取',
  ])
  // Two phones order before either pays.
  const twoOrders = [311, 311].map((itemId) => placeOrder(account, itemId).orderId)
  expect(await pay(twoOrders[0]!)).toMatchObject({ returned: 0 })
  expect(await pay(twoOrders[1]!)).toMatchObject({ returned: 1, extra: ['1金钻'] })
  expect(account.goldCoins).toBe(goldCoins + 1)
  expect(() => placeOrder(account, 311)).toThrow('请勿重复购买')
  expect(await claim(8)).toBe('')
  expect(account.coins).toBe(coins + 20 + 60)

  vi.setSystemTime(start + 3 * day)
  expect((await pass()).days).toBe(2)
  const { extra } = await buy(312)
  expect(extra).toHaveLength(2)
  expect(account.coins).toBe(coins + 80 + 1000 + 60)
  expect((await pass()).winList![0]).toContain(`小满开启超级福袋，获得${extra![1]}`)
  expect((await pass()).payBonusList!.every(({ double_status, lock_status }) => double_status && !lock_status)).toBe(true)

  // Over, but what was earned waits; in the next quarter the paid part comes by itself.
  vi.setSystemTime(start + 20 * day)
  expect(await pass()).toMatchObject({ days: 2, daysLeft: 0 })
  expect(() => placeOrder(player().account, 311)).not.toThrow()
  expect(await claim(2)).toBe('')
  vi.setSystemTime(china('2026-07-02T09:00:00'))
  expect(await pass()).toMatchObject({ days: 1, daysLeft: 14, end: '7月15日' })
  const kept = rows<{ rewards: string }>("select rewards from notices where uId = ? and event = 'BonusNotice'", account.uId)
  expect(kept.map(({ rewards }) => JSON.parse(rewards))).toEqual([{ wish: 2 }])
  expect(differences()).toEqual([])
})

it('keeps a pass that was paid for, although the clock was in the next quarter for a while', async () => {
  const { phone, buy } = player()
  const pass = () => phone.call(activity.getSignbonuslist, {})
  const start = Date.now()
  await pass()
  await buy(311)
  vi.setSystemTime(china('2026-08-01T12:00:00'))
  expect((await pass()).payBonusList![0]!.lock_status).toBe(1)
  vi.setSystemTime(start + 86_400_000)
  const now = await pass()
  expect([now.days, now.daysLeft, now.payBonusList![0]!.lock_status]).toEqual([2, 13, 0])
})

it('delivers a bag that nobody sells any more, and returns the money of a pass that is over', async () => {
  const { account, pay } = player()
  const { goldCoins } = account
  const [bag, pass] = [301, 311].map((itemId) => placeOrder(account, itemId).orderId)
  run("update orders set itemId = 999, item = json_set(item, '$.itemId', 999) where orderId = ?", bag!)
  vi.setSystemTime(china('2026-06-20T12:00:00'))
  expect(await pay(bag!)).toMatchObject({ extra: ['心愿×1', '奶茶×2', '1次抽奖'] })
  expect(await pay(pass!)).toMatchObject({ returned: 1 })
  expect([countOf(account, 'wish'), drawsOf(account), account.goldCoins]).toEqual([1, 1, goldCoins + 1])
})

it('shows the contest on a page of its own, names as text', async () => {
  const { phone } = player({ nickName: '<b>小满' })
  await phone.call(activity.joinactivity, { activityId: 10002 })
  const { headers, payload } = await server.inject('/contest')
  expect(headers['content-type']).toContain('text/html')
  expect(payload).toContain('&lt;b&gt;小满')
  expect(payload).toContain("postMessage('share'")
  expect((await server.inject('/contest?appSource=2')).payload).not.toContain('postMessage')
})

it('asks friends who are here into the contest, once a day, and shows who of theirs takes part', async () => {
  const [me, friend, rival, stranger] = [player({ nickName: '我' }), player(), player({ nickName: '对手' }), player()]
  for (const one of [me, friend, rival])
    for (const other of [me, friend, rival]) if (one !== other) follow(one.account.uId, other.account.uId)
  follow(stranger.account.uId, me.account.uId)
  await rival.phone.call(activity.joinactivity, { activityId: 10002 })

  vi.spyOn(socket, 'hears').mockReturnValue(true)
  const tell = vi.spyOn(socket, 'tell')
  for (const _ of [1, 2]) await me.phone.call(activity.Nationalshare, {})
  const told = tell.mock.calls.filter(([, event]) => event === 'PushNotice')
  vi.restoreAllMocks()
  expect(told).toMatchObject([
    [friend.account.uId, 'PushNotice', { type: 3, join_user_list: [{ nick_name: '我' }, { nick_name: '对手' }] }],
  ])
})

/*
 * Runs the server in process and plays phones against it, to test turning earnings into gold
 * diamonds, paying them out as money, and the lists of payments and gifts. Players get their
 * earnings through the ledger, and after each test the audit must find no differences. The tests
 * share one database and one settings object, so whatever a test changes there has to be put back.
 */
import { afterAll, afterEach, expect, it } from 'vitest'
import { activity } from '../../protocol/endpoints/activity'
import { game } from '../../protocol/endpoints/game'
import { type Account, forgetAccount } from '../accounts/account'
import { createPlayer } from '../accounts/newPlayer'
import { row, run } from '../database'
import { createServer } from '../http/server'
import '../operations'
import { settings } from '../settings'
import { Visitor } from '../../tests/unit/visitor'
import { differences } from './audit'
import { book } from './ledger'
import { placeOrder, receivePayment } from './orders'

// Has to equal the key in the address that `review` posts to.
settings.reviewKey = 'key'
const server = await createServer({ live: false })
afterAll(() => server.close())
// One test switches these settings off, and the others need them on.
afterEach(() => {
  settings.cashier = true
  settings.reviewKey = 'key'
  expect(differences()).toEqual([])
})

/**
 * Earnings are booked and not just set on the account, because the audit after each test compares
 * the books.
 */
function player(earnings = 0) {
  const account = createPlayer({ registered: 1, nickName: '小满' })
  book(account, 'welcome', { earnings })
  return { account, phone: new Visitor(server).signIn(account.uId) }
}
/**
 * A form that passes every check; the refusal cases below each spoil one field of it.
 */
const payee = {
  realName: '王小满',
  idCard: '11010519900307005x',
  startDate: '2020-01-01',
  endDate: '2040-01-01',
  telphone: '13900000000',
  alipayAcount: 'xiaoman@example.com',
}
/**
 * Decides a withdrawal as the reviewer's web form does: 1 pays it out, 0 refuses it. The result is
 * the page's text.
 */
const review = async (request: number, pass: 0 | 1) =>
  (
    await server.inject({
      method: 'POST',
      url: '/review?key=key',
      headers: { 'content-type': 'application/x-www-form-urlencoded' },
      payload: `kind=withdrawal&id=${request}&pass=${pass}`,
    })
  ).body

it('changes wealth into gold diamonds, once for each request', async () => {
  const { account, phone } = player(15)
  const exchange = (exchangeCount: unknown, requestId = '') =>
    phone.call(activity.getExchange, { exchangeCount: exchangeCount as number, requestId })
  // With 15 to spend, 16 is even but too much, and -2 is even but below the minimum of 2.
  for (const [count, says] of [
    [7, '请输入2的倍数'],
    ['', '请输入2的倍数'],
    [-2, '至少兑换2财富值'],
    [16, '超出可提现金钻'],
    ['1e9', '超出可提现金钻'],
  ] as const)
    expect((await exchange(count)).says).toBe(says)
  const { goldCoins, charm } = account
  // Both taps carry the same id and both succeed, but only one counts: 15 - 14 leaves 1, and 14
  // brings 7 gold diamonds.
  for (let tap = 0; tap < 2; tap++) expect((await exchange(14, 'one')).code).toBe(200)
  expect([account.earnings, account.goldCoins, account.charm]).toEqual([1, goldCoins + 7, charm + 14])
})

it('pays out what was asked for, or gives it back, once', async () => {
  const { account, phone } = player(400)
  const ask = async (money: unknown) => (await phone.call(activity.getWithdrawal, { money: money as number, requestId: '' })).says
  expect(await ask(50)).toBe('请先绑定提现信息')
  const bound = await phone.call(activity.getWithdrawalinfo, payee)
  expect(bound).toMatchObject({ code: 200, wealthNum: 400, trial: 1, payee: { realName: '王小满', examineStatus: 1 }, requests: [] })
  // The answer may show the name, but not the payment account, the birth year inside the identity
  // number, or the phone number.
  expect(JSON.stringify(bound)).not.toMatch(/xiaoman@|1990|13900000000/)
  // The stored row must not hold the start of the identity number in readable form either.
  expect(JSON.stringify(row('select * from payees where uId = ?', account.uId))).not.toContain(payee.idCard.slice(0, 6))

  // One yuan takes 2 earnings, so 400 allow 200 yuan and 201 is too much. Only the last request
  // goes through, and it takes 101.
  expect([await ask(49), await ask(''), await ask(201), await ask(50.3), await ask(-50), await ask(50.5)]).toEqual([
    '最低可提现50人民币',
    '最低可提现50人民币',
    '超出可提现金额',
    '提现金额需为0.5元的倍数',
    '最低可提现50人民币',
    '',
  ])
  // The elements are evaluated in order, so the earnings are read after both requests: 400 - 101 -
  // 120 - 100 = 79.
  expect([await ask(60), await ask(50), account.earnings]).toEqual(['', '', 400 - 101 - 120 - 100])
  const requests = async () => (await phone.call(activity.getWithdrawalinfo, {})).requests!
  // The list is newest first: 50 yuan is the third request, 60 the second and 50.5 the first.
  const [third, second, first] = (await requests()).map(({ id }) => id)
  const takeBack = async (id: number, by = phone) => (await by.call(activity.takeBackWithdrawal, { id })).code
  // Another player can't take back a request that isn't theirs.
  expect(await takeBack(first!, player().phone)).toBe(500)
  expect([await takeBack(first!), await takeBack(first!)]).toEqual([200, 500])
  // Two requests are still open here, and they block deleting the account.
  expect(() => forgetAccount(account)).toThrow('请先撤回')
  expect(await review(second!, 1)).toContain('王小满')
  // Once paid, a request can't be taken back, and a late refusal changes nothing: the list below
  // still says paid.
  expect([await takeBack(second!), await review(second!, 0)]).toEqual([500, expect.anything()])
  await review(third!, 0)
  expect((await requests()).map(({ money, state }) => [money, state])).toEqual([
    [50, 'refused'],
    [60, 'paid'],
    [50.5, 'back'],
  ])
  // The 101 taken back and the 100 refused have returned, so only the 120 paid out are gone.
  expect(account.earnings).toBe(400 - 120)
})

// The third number differs from the valid one only in its last character, the check digit. An end
// date equal to the start date is refused for that, before its expiry is looked at.
it.each([
  [{ realName: '王' }, '请输入有效的姓名'],
  [{ idCard: '110105199013073000' }, '请输入有效的身份证号'],
  [{ idCard: '110105199003070050' }, '身份证号有误，请核对后重新输入'],
  [{ idCard: '110105201503070013' }, '提现身份证年龄需在18周岁-55周岁之间'],
  [{ endDate: '2021-01-01' }, '身份证已过有效期'],
  [{ endDate: '2020-01-01' }, '结束日期不能小于开始日期'],
  [{ telphone: '12900000000' }, '请输入有效的手机号'],
])('refuses a form with %o', async (wrong, says) => {
  expect((await player().phone.call(activity.getWithdrawalinfo, { ...payee, ...wrong })).says).toBe(says)
})

it('pays nothing out where play money was ever taken, nor where nobody would see the request', async () => {
  const { account, phone } = player(400)
  await phone.call(activity.getWithdrawalinfo, payee)
  const ask = async () => (await phone.call(activity.getWithdrawal, { money: 50, requestId: '' })).says
  // With the trial cashier off, a withdrawal needs a review key, since otherwise no one could
  // decide on it.
  settings.cashier = false
  settings.reviewKey = undefined
  expect(await ask()).toBe('提现暂未开通')
  settings.reviewKey = 'key'
  expect(await ask()).toBe('')
  // Settings stay as they were when the last request passed, so the refusal below comes from this
  // paid trial order alone.
  const order = placeOrder(account, 1)
  receivePayment(order, `trial-${order.orderId}`)
  expect(await ask()).toBe('提现暂未开通')
  // Clears the trial order out of the database that the tests share.
  run('delete from orders')
})

it('lists payments and gifts for their owner, the newest first', async () => {
  const [{ account, phone }, { account: friend, phone: other }] = [player(), player()]
  receivePayment(placeOrder(account, 3), 'paid with money')
  const give = (to: Account, giftId: number, giftCount: number) =>
    phone.call(game.sendGift, { giftArr: JSON.stringify([{ yUId: to.korvaneId, gId: 0, giftId, giftCount, giftType: 1 }]) } as never)
  // The order of these two gifts matters: the flowers go last and so must head the list.
  await give(friend, 8, 1)
  await give(friend, 1, 3)
  const page = { page: 1, pageNum: 30 }
  expect((await phone.call(activity.getChargerecord, page)).chargeList).toMatchObject([{ name: '71金钻', type: 1, buff_num: 71 }])
  const sent = (await phone.call(activity.getDonaterecord, { ...page, type: 2 })).charmList!
  expect(sent).toMatchObject([
    { gift_name: '鲜花', gift_num: 3, wealth_status: 0, show_user_name: '小满' },
    { gift_name: '小熊', gift_num: 1, wealth_status: 1, gold_coin_num: 36 },
  ])
  // `before` leaves out the gift it names and everything newer, so only the bear remains.
  const older = await phone.call(activity.getDonaterecord, { ...page, type: 2, before: sent[0]!.donate_id })
  expect(older.charmList!.map(({ gift_name }) => gift_name)).toEqual(['小熊'])
  const received = await other.call(activity.getDonaterecord, { ...page, type: 1 })
  expect(received.charmList).toMatchObject([{ gift_name: '鲜花' }, { gift_name: '小熊', wealth_status: 1, gold_coin_num: 36 }])
  // The sender's record outlives the receiver's account, with a placeholder for the name.
  forgetAccount(friend)
  expect((await phone.call(activity.getDonaterecord, { ...page, type: 2 })).charmList![0]!.show_user_name).toBe('已注销')
})

/*
 * Drives the shop through its endpoints, as a signed-in phone would, and then looks at the
 * account, the ledger, the bag and the wardrobe. Each test makes its own player with a purse.
 * Since prices depend on the week, the clock is held still, and tests that count on full prices
 * first move it to a week without an offer for the thing they buy.
 */
import { afterAll, afterEach, beforeEach, expect, it, vi } from 'vitest'
import { goods as shop } from '../../protocol/endpoints/goods'
import { type Account, changeAccount } from '../accounts/account'
import { createPlayer } from '../accounts/newPlayer'
import { row, rows } from '../database'
import { createServer } from '../http/server'
import { book, type Reason } from '../money/ledger'
import '../operations'
import { enter, openRoom } from '../rooms/room'
import { Visitor } from '../../tests/unit/visitor'
import { DAY } from '../time'
import { countOf } from './bag'
import { isOnOffer, pricesOf } from './offers'
import { goodsTable } from './priceList'
import { numberOf } from './records'
import { isWorn, ownsUntil } from './wardrobe'

const server = await createServer({ live: false })
afterAll(() => server.close())
/** A Tuesday, on which the cat's ears cost what they always do. */
const now = Date.parse('2026-03-10T12:00:00+08:00')
// Only the date is faked; real timers go on running, so requests can still finish.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now }))
afterEach(() => void vi.useRealTimers())

const called = (picture: string) => goodsTable.find((goods) => goods.picture === picture)!
const idOf = (picture: string) => numberOf(called(picture))
/**
 * Lets whole weeks pass until the picture costs its full price. The clock stays there for the rest
 * of the test, so later times are counted from `Date.now()` and not from `now`.
 */
const calm = (picture: string) => {
  while (isOnOffer(called(picture))) vi.setSystemTime(Date.now() + 7 * DAY)
}

/**
 * The purse comes on top of what a new account already holds, which is why tests compare with a
 * balance read beforehand.
 */
function player(purse = { coins: 2000, goldCoins: 0 }) {
  const account = createPlayer({ registered: 1, nickName: '小满' })
  book(account, 'welcome', purse)
  const phone = new Visitor(server).signIn(account.uId)
  const buy = (picture: string, time_type: 1 | 2 | 3, price: number, more: { goods_count?: number; requestId?: string } = {}) =>
    phone.call(shop.buyGoods, { goods_id: idOf(picture), time_type, goods_count: 1, price, requestId: '', ...more })
  return { account, phone, buy }
}
const lines = ({ uId }: Account, reason: Reason) =>
  rows<{ coins: number; about: string }>('select coins, about from ledger where uId = ? and reason = ?', uId, reason)

it('sells days that add up, once for each request, and puts on what somebody owns', async () => {
  const { account, phone, buy } = player()
  calm('frame-cat')
  const before = [account.coins, account.wealth]
  // Three taps with one request id are all answered with success, but just one is paid for.
  for (let tap = 0; tap < 3; tap++) expect((await buy('frame-cat', 1, 128, { requestId: 'one' })).code).toBe(200)
  expect((await buy('frame-cat', 2, 384, { requestId: 'two' })).code).toBe(200)
  // 128 for a week and 384 for a month make 512; what is spent is added to the wealth.
  expect([account.coins, account.wealth]).toEqual([before[0]! - 512, before[1]! + 512])
  // 7 days and then 30 more on top. The clock stands still, so the sum is exact.
  expect(ownsUntil(account, 'frame-cat')).toBe(Date.now() + 37 * DAY)
  expect(lines(account, 'goods').map(({ coins, about }) => [coins, JSON.parse(about)])).toEqual([
    [-128, { goods: 'frame-cat', days: 7 }],
    [-384, { goods: 'frame-cat', days: 30 }],
  ])
  // Type 1 puts on and 2 takes off; empty words mean that it worked.
  const use = async (picture: string, type: 1 | 2) => (await phone.call(shop.useGoods, { goods_id: idOf(picture), type })).says
  expect([await use('frame-cat', 1), isWorn(account, 'frame-cat')]).toEqual(['', true])
  expect([await use('frame-bow', 1), await use('card-time', 1)]).toEqual(['你还没有它，或者它已过期', '该物品不能装扮'])
  const bag = (await phone.call(shop.bagList, {})).bagList
  expect(bag).toMatchObject([{ name: '猫耳夜行', time_show: '剩37天', is_equip: 1, type: 1 }])
  expect([await use('frame-cat', 2), isWorn(account, 'frame-cat')]).toEqual(['', false])
})

it('takes nothing for what can’t be had', async () => {
  const { account, phone, buy } = player({ coins: 20_000, goldCoins: 0 })
  calm('frame-cat')
  const says = async (...order: Parameters<typeof buy>) => (await buy(...order)).says
  // Twelve times the weekly 128, for good. From here on, every order has to be refused.
  expect((await buy('frame-cat', 3, 1536)).code).toBe(200)
  const { coins } = account
  // Each order breaks one rule. A shown price of 999 is higher than any of these cost, so that the
  // price is not what gets refused; 10 for the bow is too low on purpose. Number 999 is past the
  // end of the table, and a `time_type` of 4 is turned away before the shop's own code sees it.
  expect([
    await says('frame-cat', 1, 128),
    await says('frame-sun', 1, 0),
    await says('frame-bow', 1, 10),
    await says('frame-bow', 1, 999, { goods_count: 2 }),
    await says('card-time', 3, 999, { goods_count: 3 }),
    await says('card-time', 1, 999),
    (await phone.call(shop.buyGoods, { goods_id: 999, time_type: 1, goods_count: 1, price: 1, requestId: '' })).says,
    (await phone.call(shop.buyGoods, { goods_id: 1, time_type: 4 as never, goods_count: 1, price: 1, requestId: '' })).says,
  ]).toEqual([
    '你已经永久拥有，无需再次购买',
    '该商品不可购买',
    '价格有变化，请确认后重新购买',
    '请选择购买数量',
    '请选择购买数量',
    '请选择购买数量',
    '商品已下架，请刷新后重试',
    '请求无法识别',
  ])
  changeAccount(account, { young: 1 })
  // This order would otherwise go through, so the refusal comes from the account's `young` alone.
  expect(await says('frame-bow', 1, 999)).toContain('青少年模式')
  expect(account.coins).toBe(coins)
})

it('sells cards by the piece, and asks before gold diamonds pay the rest', async () => {
  const { account, buy } = player({ coins: 700, goldCoins: 40 })
  // Five at 180 come to 900: the 700 booked here and the 200 that the account began with.
  expect((await buy('card-time', 3, 900, { goods_count: 5 })).code).toBe(200)
  expect([account.coins, countOf(account, 'card-time')]).toEqual([0, 5])
  // With no diamonds left, 180 would take 18 gold diamonds. There are 40, but nobody has agreed to
  // spend them, so the phone is told the number and no card is handed over.
  expect(await buy('card-time', 3, 180)).toMatchObject({ code: 435, error: { data: { needTransGoldCoinNums: 18 } } })
  expect(countOf(account, 'card-time')).toBe(5)
})

const offered = (at: number) => goodsTable.filter((goods) => isOnOffer(goods, at)).map(({ picture }) => picture)
it('offers another fifth of what can be worn each Monday, and everything in turn', () => {
  const monday = Date.parse('2026-03-16T00:00:00+08:00')
  // The last millisecond of Sunday still belongs to the week of that Tuesday.
  expect(offered(monday - 1)).toEqual(offered(now))
  expect(offered(monday)).not.toEqual(offered(now))
  // Compared as sorted lists and not as sets, so something offered in two of the five weeks would
  // fail as well as something left out.
  const weeks = [0, 1, 2, 3, 4].flatMap((week) => offered(now + week * 7 * DAY))
  expect(weeks.toSorted()).toEqual(
    goodsTable.flatMap(({ kind, picture, prices }) => (kind === 'card' || !prices[0] ? [] : picture)).toSorted(),
  )
  const [first] = offered(now)
  expect(pricesOf(called(first!), now)).toEqual(called(first!).prices.map((price) => Math.floor(price * 0.7)))
})

it('moves a waiting room to the place that its host puts on', async () => {
  const { account, phone, buy } = player()
  const room = openRoom({ kind: '2_1', size: 8 })!
  enter(room, account)
  room.host = account.uId
  calm('room-forest')
  // Read before buying: the purchase alone has to raise it, before anything is put on.
  const { version } = room
  await buy('room-forest', 1, 88)
  // Whoever looks at the places of this room sees that it can be chosen now.
  expect([room.version > version, room.background]).toEqual([true, 1])
  await phone.call(shop.useGoods, { goods_id: idOf('room-forest'), type: 1 })
  // Asks the database too, where the choice is kept under the name of the picture.
  expect([room.background, row('select room from accounts where uId = ?', account.uId)]).toMatchObject([5, { room: 'room-forest' }])
})

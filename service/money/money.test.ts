/*
 * Plays through what moves money: gifts, comments, the wheel, exchanges, orders and receipts,
 * mostly by calls that a signed-in phone would make. The tests share one server and one database,
 * so they make their own players and rooms. After a step, purse() reads what somebody holds and at
 * the same time checks that memory, the accounts table and the ledger agree.
 */
import { afterAll, expect, it, vi } from 'vitest'
import { activity } from '../../protocol/endpoints/activity'
import { game } from '../../protocol/endpoints/game'
import { user } from '../../protocol/endpoints/user'
import { type Account, accountOf, changeAccount } from '../accounts/account'
import { createPlayer } from '../accounts/newPlayer'
import { db, row, rows, run } from '../database'
import { catalogue } from '../gifts/catalogue'
import { createServer } from '../http/server'
import '../operations'
import { enter, openRoom, type Room } from '../rooms/room'
import { Visitor } from '../../tests/unit/visitor'
import { connectProvider } from './providers'
import { rechargeItems } from './items'
import { differences } from './audit'
import { book } from './ledger'
import { findOrder, placeOrder, receivePayment } from './orders'
import { payment } from './prices'
import { sell } from './purchase'

const server = await createServer({ live: false })
afterAll(() => server.close())

/**
 * The given purse comes on top of the 200 diamonds and 10 gold ones that a new player has: {
 * goldCoins: 40 } makes 50. It goes through book, as a purse filled in any other way would no
 * longer match its ledger.
 */
function player(purse: Partial<Pick<Account, 'coins' | 'goldCoins'>> = {}, room?: Room) {
  const account = createPlayer({ registered: 1, nickName: '小满' })
  book(account, 'welcome', purse)
  if (room) enter(room, account)
  return { account, phone: new Visitor(server).signIn(account.uId) }
}
/** The purse, once it is sure that memory, account and ledger agree. */
function purse(account: Account) {
  // What memory holds is the measure; the sum of the ledger's lines and the stored account must
  // both match it.
  const held = { coins: account.coins, goldCoins: account.goldCoins, earnings: account.earnings }
  const sums = 'select sum(coins) as coins, sum(goldCoins) as goldCoins, sum(earnings) as earnings from ledger where uId = ?'
  for (const truth of [sums, 'select coins, goldCoins, earnings from accounts where uId = ?'])
    expect(row(truth, account.uId)).toMatchObject(held)
  return [held.coins, held.goldCoins, held.earnings]
}
const newRoom = () => openRoom({ kind: '2_1', size: 8 })!
/**
 * The phone sends its list of gifts as JSON text within the call. The receiver is found by the
 * public number in yUId, so `uId` can hold anything here.
 */
const gifts = (room: Room, to: Account, giftId: number, giftCount = 1, giftType: 1 | 2 = 1) =>
  JSON.stringify([{ uId: 'anybody', yUId: to.korvaneId, gId: room.round.gId, giftId, giftCount, giftType }])

// One gold diamond stands in for ten diamonds, rounded up: 225 lacks 25 and needs 3, 300 lacks 100
// and needs all 10, 301 would need 11. Gold diamonds in the price itself count too: 8 and 3 are
// more than 10.
it.each([
  [{ coins: 52 }, 'outright'],
  [{ coins: 225 }, { surplusNormalCoin: 25, needTransGoldCoinNums: 3 }],
  [{ coins: 300 }, { surplusNormalCoin: 100, needTransGoldCoinNums: 10 }],
  [{ coins: 301 }, 'tooPoor'],
  [{ coins: 225, goldCoins: 8 }, 'tooPoor'],
  [{ goldCoins: 11 }, 'tooPoor'],
])('200 diamonds and 10 gold ones pay %o: %o', (price, how) => {
  expect(payment(price, { coins: 200, goldCoins: 10, earnings: 0 })).toEqual(how)
})

it('sends a gift once, however often the phone asks', async () => {
  const room = newRoom()
  const [{ account, phone }, { account: friend }] = [player({}, room), player({}, room)]
  const order = { giftArr: gifts(room, friend, 9), requestId: 'one' }
  // All three calls are under way before the first is answered, so this covers taps that overlap,
  // not just later repeats.
  const replies = await Promise.all([1, 2, 3].map(() => phone.call(game.sendGift, order)))
  expect(replies.map(({ coinNum }) => coinNum)).toEqual([148, 148, 148])
  // Gift 9 costs 52 diamonds: 200 - 52 = 148, taken once and shown once in the room.
  expect([purse(account), account.wealth, friend.charm, room.feed.length]).toEqual([[148, 10, 0], 52, 52, 1])
  // An id belongs to what was first asked with it; the same id with another gift is refused
  // instead of answered with the old result.
  expect((await phone.call(game.sendGift, { ...order, giftArr: gifts(room, friend, 1) })).says).toBe('请求已失效，请重试')
})

it('takes gold diamonds for the rest only with consent to so many: a repeat hears the question again', async () => {
  const room = newRoom()
  const [{ account, phone }, { account: friend }] = [player({}, room), player({}, room)]
  const order = { giftArr: gifts(room, friend, 9, 5), requestId: 'mixed' }
  const question = { code: 435, error: { data: { surplusNormalCoin: 60, needTransGoldCoinNums: 6 } } }
  // A question doesn't use up the id, and nothing is taken: five gifts cost 260, 60 more than the
  // player has, so 6 gold diamonds are asked for each time.
  for (let tap = 0; tap < 3; tap++) expect(await phone.call(game.sendGift, order)).toMatchObject(question)
  expect(purse(account)).toEqual([200, 10, 0])
  // Meanwhile some diamonds went elsewhere: nobody agreed to the new price.
  await phone.call(game.sendGift, { giftArr: gifts(room, friend, 6), requestId: 'other' })
  // The other gift took 18 and left 182, so 78 are missing and 8 gold diamonds are needed. Consent
  // to 6 doesn't cover that.
  expect(await phone.call(game.sendGift, { ...order, agreedGold: 6 })).toMatchObject({
    code: 435,
    error: { data: { needTransGoldCoinNums: 8 } },
  })
  const sold = { code: 200, coinNum: 2, goldCoinNum: 2 }
  // 182 + 80 - 260 leaves 2 diamonds, and 10 - 8 leaves 2 gold ones.
  expect(await phone.call(game.sendGift, { ...order, agreedGold: 8 })).toMatchObject(sold)
  // The answer was lost: the player taps again, and had agreed to nothing yet as far as the phone knows.
  expect(await phone.call(game.sendGift, order)).toMatchObject(sold)
  expect(purse(account)).toEqual([2, 2, 0])
  // Code 433 says that even the gold diamonds don't suffice, while 435 asks for consent to use
  // them.
  expect((await phone.call(game.sendGift, { giftArr: gifts(room, friend, 18), requestId: 'dear' })).code).toBe(433)
})

it('sells to phones that make no ids, each time anew', async () => {
  const room = newRoom()
  const [{ account, phone }, { account: friend }] = [player({ goldCoins: 10 }, room), player({}, room)]
  const give = async (count: number, agreedGold?: number) =>
    (await phone.call(game.sendGift, { giftArr: gifts(room, friend, 9, count), requestId: '', agreedGold })).code
  // An empty id is not remembered, so two equal calls are two gifts: 200 - 2 × 52 = 96.
  expect([await give(1), await give(1), purse(account)]).toEqual([200, 200, [96, 20, 0]])
  expect([await give(2), await give(2), purse(account)]).toEqual([435, 435, [96, 20, 0]])
  // Two gifts cost 104; with one gold diamond changed, 96 + 10 - 104 leaves 2. The next pair lacks
  // 102 and would take 11 of the 19 gold diamonds, so the question comes again: the earlier
  // consent doesn't carry over.
  expect([await give(2, 1), await give(2), purse(account)]).toEqual([200, 435, [2, 19, 0]])
})

interface Line {
  reason: string
  coins: number
  goldCoins: number
  earnings: number
  about: string
}
/**
 * Leaves out the money that players begin with, and reads `about` back into an object so that the
 * order of its fields doesn't matter.
 */
const lines = ({ uId }: Account) =>
  rows<Line>("select * from ledger where uId = ? and reason <> 'welcome' order by id", uId).map(
    ({ reason, coins, goldCoins, earnings, about }) => [reason, coins, goldCoins, earnings, JSON.parse(about)],
  )

it('remembers what money was for', async () => {
  const room = newRoom()
  const [{ account, phone }, { account: friend }] = [player({ goldCoins: 40 }, room), player({}, room)]
  // One call with two kinds of gifts: five for 260 diamonds, and one for 36 gold diamonds.
  const both = [...JSON.parse(gifts(room, friend, 9, 5)), ...JSON.parse(gifts(room, friend, 8))]
  await phone.call(game.sendGift, { giftArr: JSON.stringify(both), requestId: 'a', agreedGold: 6 })
  const { orderId } = await phone.call(activity.createOrder, { pType: 3, itemId: 1 })
  receivePayment(findOrder(orderId)!, 'receipt')
  const kiss = (other: Account) => ({
    gift: catalogue.find(({ gift }) => gift.gift_id === 9)!.row.picture,
    count: 5,
    player: other.korvaneId,
    room: room.zId,
  })
  const bear = (other: Account) => ({ gift: 'bear', count: 1, player: other.korvaneId, room: room.zId })
  // The change of 6 gold diamonds into 60 diamonds is booked as a line of its own before the
  // gifts, so the purse never goes below zero on the way.
  expect(lines(account)).toEqual([
    ['exchange', 60, -6, 0, { purchase: 'gift' }],
    ['gift', -260, 0, 0, kiss(friend)],
    ['gift', 0, -36, 0, bear(friend)],
    ['recharge', 0, 6, 0, { order: orderId }],
  ])
  // Gifts for diamonds bring charm but no earnings; the one for 36 gold diamonds brings 36
  // earnings and 360 charm.
  expect(lines(friend)).toEqual([
    ['giftReceived', 0, 0, 0, { ...kiss(account), charm: 260 }],
    ['giftReceived', 0, 0, 36, { ...bear(account), charm: 360 }],
  ])
})

it('tells whose purse and ledger differ, and leaves both as they are', () => {
  const { account } = player()
  // Also shows that the tests before this one left no purse that differs from its lines.
  expect(differences()).toEqual([])
  // Written past book on purpose, so that the stored account changes without a line in the ledger.
  run('update accounts set goldCoins = 99 where uId = ?', account.uId)
  const found = [{ korvaneId: account.korvaneId, held: '200/99/0', booked: '200/10/0' }]
  // The second look finds the same as the first, so looking has repaired nothing.
  expect([differences(), differences()]).toEqual([found, found])
  run('update accounts set goldCoins = 10 where uId = ?', account.uId)
})

it('keeps price and goods of an order as they were when it was placed', () => {
  const { account } = player()
  const { orderId } = placeOrder(account, 1)
  // Swaps the first package for a dearer and smaller one while the order is looked up. The real
  // one goes back before anything is expected, so a failure here can't spoil the later tests.
  const [item] = rechargeItems.splice(0, 1, { ...rechargeItems[0]!, price: '60', name: '1金钻', goldCoins: 1 })
  const order = findOrder(orderId)!
  rechargeItems[0] = item!
  expect(order.item).toMatchObject({ price: '6', name: '6金钻', goldCoins: 6 })
  receivePayment(order, 'as agreed')
  expect(purse(account)).toEqual([200, 16, 0])
})

it('has orders and their payments on the disk itself, whatever happens to the power', () => {
  const { account } = player()
  // Kept before the spy takes its place; calling db.exec from within the mock would call the mock
  // again.
  const exec = db.exec.bind(db)
  const levels: number[] = []
  const spy = vi.spyOn(db, 'exec').mockImplementation((sql) => {
    // The setting is read at the moment of each commit, as it may differ from one transaction to
    // the next.
    if (sql === 'commit') levels.push(row<{ synchronous: number }>('pragma synchronous')!.synchronous)
    return exec(sql)
  })
  const { orderId } = placeOrder(account, 1)
  receivePayment(findOrder(orderId)!, 'after a power cut')
  book(account, 'welcome', { coins: 1 })
  spy.mockRestore()
  const [normal, full] = [1, 2]
  // Placing an order and receiving its payment commit with full syncing; an ordinary booking makes
  // do with normal.
  expect(levels).toEqual([full, full, normal])
})

it('changes nothing when the goods can not be delivered', () => {
  const { account } = player()
  const fail = () =>
    sell(
      account,
      { requestId: 'broken', reason: 'gift', what: 'x', items: [{ price: { coins: 50 }, about: {} }], agreedGold: undefined },
      () => {
        // Thrown while the goods are handed over: the 50 diamonds and the wealth for them must not
        // remain changed.
        throw new Error('out of stock')
      },
    )
  expect(fail).toThrow('out of stock')
  expect([purse(account), account.wealth]).toEqual([[200, 10, 0], 0])
  // One more than the 200 held. book checks the result before it writes, so neither a line nor a
  // new purse comes of it.
  expect(() => book(account, 'gift', { coins: -201 })).toThrow()
  expect(purse(account)).toEqual([200, 10, 0])
})

it('keeps gifts to people in the room, of a sound count, and away from teenagers', async () => {
  const room = newRoom()
  const [{ account, phone }, { account: friend }, { account: stranger }] = [player({}, room), player({}, room), player()]
  const says = async (giftArr: string, requestId: string) => (await phone.call(game.sendGift, { giftArr, requestId })).says
  expect(await says(gifts(room, stranger, 1), 'a')).toBe('该玩家不在房间内')
  for (const count of [0, -5, 1.5, 1e9]) expect(await says(gifts(room, friend, 1, count), 'b')).toBe('请选择礼物数量')
  // Puts the type into the text as it stands, so that "2" can also arrive as a string.
  const order = (giftType: string) => gifts(room, friend, 1).replace('"giftType":1', `"giftType":${giftType}`)
  for (const text of ['', 'null', '[null]', '{}', '[]', order('3')]) expect(await says(text, 'c')).toBe('请选择礼物')
  // Type 2 takes the gift from the bag, whether it comes as a number or as text, and this player's
  // bag is empty.
  for (const bag of ['2', '"2"']) expect(await says(order(bag), 'd')).toBe('背包里的礼物不够了')
  changeAccount(account, { young: 1 })
  expect(await says(gifts(room, friend, 1), 'e')).toContain('青少年模式')
  expect((await phone.call(activity.createOrder, { pType: 3, itemId: 1 })).says).toContain('青少年模式')
  // After all these refusals nobody has paid and nobody has gained charm.
  expect([purse(account), friend.charm]).toEqual([[200, 10, 0], 0])
})

it('pays out what others give in gold diamonds, and not what players give themselves', async () => {
  const room = newRoom()
  const [{ account, phone }, { account: friend }] = [player({ goldCoins: 90 }, room), player({}, room)]
  await phone.call(game.sendGift, { giftArr: gifts(room, friend, 8), requestId: 'a' })
  await phone.call(game.sendGift, { giftArr: gifts(room, account, 8), requestId: 'b' })
  // The friend earns the 36 of the first gift. The giver had 100 and paid 36 twice, which leaves
  // 28; the gift to themselves earned nothing.
  expect([purse(friend), purse(account)]).toEqual([
    [200, 10, 36],
    [200, 28, 0],
  ])
})

it('lets ten comments of a game fly for free, and a repeat is no new one', async () => {
  const room = newRoom()
  const { account, phone } = player({}, room)
  const comment = (requestId: number) =>
    phone.call(game.sendDanMu, { gId: room.round.gId, content: '加油', localMId: 0, requestId: String(requestId) })
  for (let n = 0; n < 10; n++) await comment(n)
  // A repeat of the tenth. Counted as new, it would be the eleventh and cost 20 diamonds.
  await comment(9)
  expect([purse(account)[0], room.feed.length]).toEqual([200, 10])
  await comment(10)
  await comment(10)
  // The eleventh costs 20, once for both calls with its id.
  expect([purse(account)[0], room.feed.length]).toEqual([180, 11])
})

it('takes nothing for a comment that a phone has called free', async () => {
  const room = newRoom()
  const { account, phone } = player({}, room)
  const comment = (free: 0 | 1) => phone.call(game.sendDanMu, { gId: room.round.gId, content: '加油', localMId: 0, requestId: '', free })
  // With an empty id each call is a new comment, so the free ones count down from 9 to 0.
  for (let left = 9; left >= 0; left--) expect(await comment(1)).toMatchObject({ freeLeft: left })
  // The phone still believed this one to be free. It is refused with the price instead of charged,
  // and the room doesn't see it.
  expect(await comment(1)).toMatchObject({ error: { usermsg: '本局免费次数已用完，付费弹幕20蓝钻/条', data: { freeLeft: 0 } } })
  expect([purse(account)[0], room.feed.length]).toEqual([200, 10])
  // Without the claim that it is free, the same comment goes through for 20 diamonds.
  expect(await comment(0)).toMatchObject({ freeLeft: 0 })
  expect(purse(account)[0]).toBe(180)
})

/** How many gifts a list of prizes, or a bag, holds. */
const counts = (list: { surplus_num?: number; count?: number }[]) => list.reduce((sum, item) => sum + (item.surplus_num ?? item.count!), 0)

it('puts what the wheel wins into the bag, from where it can be given', async () => {
  const room = newRoom()
  const { account, phone } = player({ coins: 800 }, room)
  const ask = { raffle_nums: 10, requestId: 'wheel' }
  const { raffleList } = await phone.call(game.lottery, ask)
  // The repeat gets the same prizes and draws no new ones; the 1000 diamonds paid for just one
  // round of ten.
  expect(await phone.call(game.lottery, ask)).toMatchObject({ raffleList, curRampagePoint: 10 })
  const { giftList } = await phone.call(game.userGiftBag, {})
  expect([counts(raffleList!), counts(giftList!), purse(account)[0]]).toEqual([10, 10, 0])
  const [{ gift_id, surplus_num }] = giftList! as [(typeof giftList & object)[number]]
  // Type 2 with the whole stock of one gift, given to themselves. Afterwards the bag no longer
  // lists it, not even with a count of 0.
  await phone.call(game.sendGift, { giftArr: gifts(room, account, gift_id, surplus_num, 2), requestId: 'give' })
  expect((await phone.call(game.userGiftBag, {})).giftList!.some((gift) => gift.gift_id === gift_id)).toBe(false)
  expect((await phone.call(game.getTurntable, {})).winList![0]).toMatchObject({ up: '小满' })
})

it('exchanges gold diamonds for diamonds', async () => {
  const { account, phone } = player()
  // Item 102 gives 100 diamonds for 10 gold ones, which is all the player has, so a second
  // exchange with a new id is refused. Exchanging adds no wealth.
  expect((await phone.call(user.newtrans, { itemId: 102, timestamp: 1, requestId: 'x' })).code).toBe(200)
  expect((await phone.call(user.newtrans, { itemId: 102, timestamp: 2, requestId: 'y' })).code).toBe(433)
  expect([purse(account), account.wealth]).toEqual([[300, 0, 0], 0])
})

it('credits an order once, to its owner alone', async () => {
  const [{ account, phone }, other] = [player(), player()]
  const { orderId, page = '' } = await phone.call(activity.createOrder, { pType: 3, itemId: 3 })
  // Posts the outcome as the form on the cashier's page does, with the cookie of whoever pays.
  const pay = (by: Visitor, outcome = 'paid') =>
    server.inject({
      method: 'POST',
      url: page,
      headers: { cookie: by.cookie, 'content-type': 'application/x-www-form-urlencoded' },
      payload: `outcome=${outcome}`,
    })
  expect((await pay(other.phone)).statusCode).toBe(404)
  // A failed attempt leaves the order open, so the same order can be paid further down.
  await pay(phone, 'failed')
  expect((await phone.call(activity.getActivityresult, { orderId: orderId! })).says).toBe('订单尚未支付')
  expect(purse(account)[1]).toBe(10)
  expect((await server.inject({ url: page, headers: { cookie: phone.cookie } })).body).toContain('不会收取任何真实费用')
  await Promise.all([pay(phone), pay(phone)])
  await pay(phone)
  expect(await phone.call(activity.getActivityresult, { orderId: orderId! })).toMatchObject({ extra: ['71金钻'] })
  // Three payments count once: 10 + 68 + 3 on top makes 81. Wealth grows by the 68 paid for,
  // without the extra 3.
  expect([purse(account)[1], account.wealth]).toEqual([81, 68])
})

it('takes an Apple receipt for one order, if it paid for that', async () => {
  const { account, phone } = player()
  const order = async (itemId: number) => (await phone.call(activity.createOrder, { pType: 1, itemId })).orderId!
  const verify = (orderId: string, receipt: string) => phone.call(activity.verifyReceipt, { orderId, receipt })
  const [small, large] = [await order(1), await order(2)]
  expect((await verify(small, 'r')).says).toBe('Apple支付暂未开通')
  const trial = () => server.inject({ url: `/cashier/${small}`, headers: { cookie: phone.cookie } })
  expect((await trial()).statusCode).toBe(200)
  // This provider accepts anything but "forged" as payment for the smallest package, and uses the
  // receipt as the transaction's name, so "r" is one and the same payment throughout. From here on
  // the trial cashier is closed, so tests that pay there have to come before this one.
  connectProvider('apple', {
    check: async (receipt) => (receipt === 'forged' ? undefined : { productId: 'quelmora.gold.6', transaction: receipt }),
  })
  // What costs real money now can't be had for nothing any more.
  expect((await trial()).statusCode).toBe(404)
  expect((await verify(small, 'forged')).says).toBe('支付凭证无效')
  // The receipt is for the smallest package and doesn't fit the larger one. This refusal doesn't
  // use it up: the small order takes it next.
  expect((await verify(large, 'r')).says).toBe('支付凭证与订单不符')
  expect(await verify(small, 'r')).toMatchObject({ userAsset: { goldCoinNum: 16 } })
  // Sending it again for the same order succeeds without a second credit, which helps a phone that
  // missed the answer. For another order it counts as used.
  expect((await verify(small, 'r')).code).toBe(200)
  expect((await verify(await order(1), 'r')).says).toBe('该支付凭证已使用')
  // 10 + 6, credited once.
  expect(purse(accountOf(account.uId)!)[1]).toBe(16)
})

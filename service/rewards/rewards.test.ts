/*
 * Runs the reward flows against a real server and database: sign-in, levels, medals, invitations,
 * packs, offers and the contest. A test makes its players, acts through direct calls or through a
 * signed-in phone, and then reads the account, its unseen notices or the rows behind them. The
 * server and the database are shared and nothing here empties them, so tests rely on fresh players
 * rather than on empty tables. The clock is set anew before each test and stands still unless a
 * test moves it, which lets times be compared exactly.
 */
import { existsSync } from 'node:fs'
import { afterAll, afterEach, beforeEach, expect, it, vi } from 'vitest'
import { activity } from '../../protocol/endpoints/activity'
import { game } from '../../protocol/endpoints/game'
import { notification } from '../../protocol/endpoints/notification'
import type { RedDotItem } from '../../protocol/records'
import { myCommon } from '../../protocol/endpoints/myCommon'
import { user } from '../../protocol/endpoints/user'
import { type Account, changeAccount, createAccount, forgetAccount } from '../accounts/account'
import { medalsOf } from '../accounts/medals'
import { createPlayer } from '../accounts/newPlayer'
import { row, rows, run, together } from '../database'
import { createServer } from '../http/server'
import { countOf } from '../goods/bag'
import { own } from '../goods/wardrobe'
import { placeOrder, receivePayment } from '../money/orders'
import '../operations'
import { finishGame } from '../rooms/results'
import { enter, openRoom } from '../rooms/room'
import { Visitor } from '../../tests/unit/visitor'
import { contestWeek, opening, pointsFor, settle } from '../events/contest'
import { DAY, dayOf, isFullMoon } from '../time'
import { packFor } from './firstTopUp'
import { offerFor } from '../notices/greetings'
import { give } from './rewards'
import { addFeat } from '../feats/feats'
import { awardNext, wall } from './medals'
import { calendarFor, signFor } from './checkIn'

const server = await createServer({ live: false })
afterAll(() => server.close())
/** A Tuesday without a full moon, which would bring more; and no day ends while it is being tested. */
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-03-10T12:00:00+08:00') }))
afterEach(() => void vi.useRealTimers())

function player(more: Partial<Account> = {}) {
  // `more` is spread last, so a test can override `registered` and the nickname as well as add
  // fields.
  const account = createPlayer({ registered: 1, nickName: '小满', ...more })
  return { account, phone: new Visitor(server).signIn(account.uId) }
}
interface Kept {
  id: number
  event: string
  content: string
}
/**
 * Oldest first. Tests take notices apart by position, so they depend on this order.
 */
const waiting = ({ uId }: Account) => rows<Kept>('select id, event, content from notices where uId = ? and seen = 0 order by id', uId)
const flowers = (account: Account) => countOf(account, 'flower')

let games = 0
/** Ends one game after the other in the same room. */
const finish: typeof finishGame = (room, outcome) => {
  // The room is used again and again, so each finish needs a `gId` of its own; otherwise several
  // results would carry the number of one game.
  room.round.gId = ++games
  finishGame(room, outcome)
}

it('signs a player in once a day, counts days in a row, and begins anew after a gap or a whole week', () => {
  const { account } = player()
  const today = dayOf()
  const coins = account.coins
  signFor(account, today)
  expect(() => signFor(account, today)).toThrow('今天已经签到过了')
  expect(account.coins).toBe(coins + 20)
  expect(calendarFor(account, today)).toBeUndefined()
  // Asked about tomorrow, the run of one day still stands: 1 had, 6 to come. Asked about the day
  // after, tomorrow was missed, so it is 0 and 7 again.
  expect(calendarFor(account, today + 1)).toMatchObject({ getBonusCount: 1, surplusBonusCount: 6 })
  expect(calendarFor(account, today + 2)).toMatchObject({ getBonusCount: 0, surplusBonusCount: 7 })
  // Today and these six make seven days in a row. After them the frame is on, and the eighth day
  // starts again from 0.
  for (let day = 1; day < 7; day++) signFor(account, today + day)
  expect(account.frame).toBe('/goods/frame-sun.svg')
  expect(calendarFor(account, today + 7)).toMatchObject({ getBonusCount: 0 })
})

it('gives no daily reward twice when the clock is set back', () => {
  const { account } = player()
  const today = dayOf()
  // The clock jumps back and forth. Today and tomorrow pay at their first turn and are refused
  // later, while yesterday, never signed before, still pays once even though later days are
  // already signed.
  const days = [today, today + 1, today, today + 1, today - 1, today + 1]
  const signed = days.map((day) => {
    const { coins } = account
    try {
      signFor(account, day)
    } catch {
      return false
    }
    return account.coins > coins || flowers(account) > 0
  })
  expect(signed).toEqual([true, true, false, false, true, false])
})

it('takes no days from what somebody owns', () => {
  const { account } = player()
  const until = () => row<{ until: number }>("select until from owned where uId = ? and goods = 'frame-sun'", account.uId)!.until
  own(account, 'frame-sun', 30)
  own(account, 'frame-sun', 7)
  // Days add up: 30 + 7 = 37 from now. The exact comparison holds only because the clock stands
  // still.
  expect(until()).toBe(Date.now() + 37 * 86_400_000)
  own(account, 'frame-sun')
  own(account, 'frame-sun', 7)
  // 0 means without end. Seven more days on top of that must not turn it into a date, or a gift
  // would shorten what is owned for good.
  expect(until()).toBe(0)
})

it('congratulates on a leap over several levels once, with the rewards of all of them', async () => {
  const { account, phone } = player()
  const coins = account.coins
  // A single write that passes more than one level. It must leave one notice, not one for each
  // level, which the empty `more` checks.
  changeAccount(account, { experience: 320 })
  const [notice, ...more] = waiting(account)
  expect(more).toEqual([])
  expect(JSON.parse(notice!.content)).toMatchObject({ type: 2, config: { title: '白银骑士', laset_end_exp: 300, add_exp: 320 } })
  const first = await phone.call(activity.Clearlevelupnotice, { id: notice!.id })
  expect(first.equipList).toMatchObject([{ name: '弯弯月', relation_time: 7 }])
  // The answer was lost: the same one again, and nothing more
  expect((await phone.call(activity.Clearlevelupnotice, { id: notice!.id })).equipList).toEqual(first.equipList)
  // Both levels are paid by the one notice, 40 + 60 = 100 coins, and paid once although it was
  // cleared twice.
  expect([account.coins, account.frame]).toEqual([coins + 40 + 60, '/goods/frame-moon.svg'])
  expect(waiting(account)).toEqual([])
})

it('pays a level once, whether its popup or its dot is tapped first', async () => {
  const { account, phone } = player()
  const coins = account.coins
  changeAccount(account, { experience: 120 })
  changeAccount(account, { charm: 250 })
  const [power, charm] = waiting(account)
  const dots = async () => (await phone.call(notification.getAllRedDot, {})).data as RedDotItem[]
  const levels = async () => (await dots()).filter(({ type }) => type === 8 || type === 10)
  const [first, second] = await levels()
  // Each dot carries the id of the notice behind it in `relation_ids`. Popup and dot are thus two
  // ways to the same notice, and taking either one settles both.
  expect([first, second]).toMatchObject([
    { type: 8, relation_ids: String(power!.id) },
    { type: 10, relation_ids: String(charm!.id) },
  ])
  await phone.call(activity.Clearlevelupnotice, { id: power!.id })
  // Taking the first notice by its popup removes its dot as well and leaves the other dot
  // untouched.
  expect(await levels()).toEqual([second])
  const tap = () => phone.call(notification.clearRedDot, { id: second!.id })
  expect((await tap()).data).toContainEqual({ relation_name: '钻石', relation_thumb: '/static/art/diamond.svg', relation_count: 20 })
  // A second tap answers the same two rewards again, so a phone that lost the first answer can
  // still show them. The coins below rise only once: 40 for the popup and 20 for the dot.
  expect((await tap()).data).toHaveLength(2)
  expect([await levels(), waiting(account), account.coins]).toEqual([[], [], coins + 40 + 20])
})

it('keeps nothing of work that was undone', () => {
  const { account } = player()
  expect(() =>
    together(() => {
      // This passes levels and would leave a notice, but the error comes before the outer
      // `together` is done, so notice and experience must both go.
      changeAccount(account, { experience: 500 })
      throw new Error('power cut')
    }),
  ).toThrow('power cut')
  expect(waiting(account)).toEqual([])
  // The account object in memory has to go back too, not only its row; otherwise later code would
  // work with 500 experience that was never stored.
  expect(account.experience).toBe(0)
})

it('gives all of a reward or nothing of it, and no gold diamonds', () => {
  const { account } = player()
  const before = [account.coins, account.charm, flowers(account)]
  // `goldCoins` stands last on purpose: coins, charm and the flower are already delivered when it
  // is looked up and fails. `together` must then take back all three.
  expect(() => give(account, { coins: 5, charm: 2, flower: 1, goldCoins: 1 }, 'task')).toThrow('no goods called goldCoins')
  expect([account.coins, account.charm, flowers(account)]).toEqual(before)
  // For goods other than cards the plain number means days, so `'frame-moon': 1` is one frame for
  // one day, whereas 5 coins are five pieces. The answer keeps the order of the keys.
  expect(give(account, { coins: 5, charm: 2, 'frame-moon': 1 }, 'task', { task: 'share' })).toMatchObject([
    { kind: 'coins', count: 5 },
    { kind: 'charm', count: 2 },
    { kind: 'goods', name: '弯弯月', days: 1 },
  ])
  expect([account.coins, account.charm]).toEqual([before[0]! + 5, before[1]! + 2])
  // Of the three rewards `deliver` books just the coins, so the newest ledger row is theirs, with
  // `about` stored as JSON.
  expect(row('select reason, about from ledger where uId = ? order by id desc', account.uId)).toMatchObject({
    reason: 'task',
    about: '{"task":"share"}',
  })
})

it('pays a prize once, and only to whom it belongs', async () => {
  const friend = player()
  const { account, phone } = player({ phone: '+8613900000001' })
  const thief = player()
  const coins = account.coins
  const reply = await phone.call(user.bindInviteCode, { inviteCode: String(friend.account.korvaneId) })
  // The id of the notice that holds the prize. The calls below all use this one id, with the wrong
  // player, the wrong endpoint and then the right ones.
  const { id } = reply.bonusData![0]!

  expect((await thief.phone.call(user.reportRegBouns, { id })).code).toBe(500)
  // The right player, but an endpoint for `BonusNotice`, while this prize is a `RegBonusNotice`.
  // The event has to match as well as the owner.
  expect((await phone.call(user.reportBouns, { id })).code).toBe(500)
  // Repeated taps all succeed, so a phone may safely ask again, but the 100 coins and 10 flowers
  // arrive once.
  for (let tap = 0; tap < 3; tap++) expect((await phone.call(user.reportRegBouns, { id })).code).toBe(200)
  expect([account.coins, flowers(account)]).toEqual([coins + 100, 10])
})

it('takes one code from each newcomer', async () => {
  // The order of creation matters: a code has to come from somebody who joined earlier, so `older`
  // is made before the player and `newer` after.
  const older = player({ phone: '+8613900000002' })
  const { account, phone } = player({ phone: '+8613900000003' })
  const newer = player({ phone: '+8613900000004' })
  const robot = createAccount({ robot: 1 })
  const say = async (inviteCode: string | number) => (await phone.call(user.bindInviteCode, { inviteCode: String(inviteCode) })).says
  expect(await say('nobody')).toContain('没有这个邀请码')
  expect(await say(robot.korvaneId)).toContain('没有这个邀请码')
  expect(await say(account.korvaneId)).toContain('不能填写自己的')
  expect(await say(newer.account.korvaneId)).toContain('更早加入')
  const mayFill = async () => (await phone.call(game.checkStartGame, { deviceId: '' })).canFillInviteCodeStatus
  // Four refused codes have not used up the one chance; only a code that is accepted does.
  expect(await mayFill()).toBe(1)
  expect(await say(older.account.korvaneId)).toBe('')
  expect(await mayFill()).toBe(0)
  expect(await say(older.account.korvaneId)).toContain('已经填写过')
})

it('thanks a friend for newcomers who play, and for ten at most', async () => {
  const { account: friend, phone } = player()
  const room = openRoom({ kind: '2_1', size: 5 })!
  const play = (account: Account, experience: number) => {
    // The room is emptied so that seat 0 belongs to this player alone. The endings are keyed by
    // seat, so the result reaches nobody from an earlier call.
    room.round.people = []
    enter(room, account).seat = 0
    const endings = { 0: { role: 1, good: true, won: undefined, alive: true, experience } }
    finish(room, { result: 2, counts: experience > 0, best: { good: -1, evil: -1 }, cards: [], story: [], endings })
  }
  const thanks = () => waiting(friend).length
  const bring = async (number: number) => {
    const newcomer = player({ phone: `+86138000000${number}` })
    expect((await newcomer.phone.call(user.bindInviteCode, { inviteCode: String(friend.korvaneId) })).code).toBe(200)
    return newcomer
  }
  const first = await bring(10)
  // Without experience `counts` is false, so this game brings the newcomer no nearer to the
  // thanks.
  play(first.account, 0)
  expect(thanks()).toBe(0)
  // This `games` hides the outer counter only inside the loop; `finish` still raises the outer
  // one, so game numbers stay distinct.
  for (let games = 0; games < 2; games++) play(first.account, 20)
  expect(thanks()).toBe(0)
  // Four counted games by now. Three are enough, as the later newcomers show, and the fourth
  // brings no second notice.
  for (let games = 0; games < 2; games++) play(first.account, 20)
  expect(thanks()).toBe(1)
  // Another phone is no other newcomer.
  changeAccount(first.account, { phone: '+8613800000099' })
  expect((await first.phone.call(user.bindInviteCode, { inviteCode: String(friend.korvaneId) })).says).toContain('已经填写过')
  const list = async () => await phone.call(user.getShareList, {})
  const unfinished = await bring(11)
  // Still invited but no longer registered, so this one is listed with `isRegister: 0`. The list
  // has the newest first, and 9 are still needed because one of ten has been earned.
  changeAccount(unfinished.account, { registered: 0 })
  expect(await list()).toMatchObject({
    beMasterNeedNums: 9,
    totalBonus: 0,
    inviteList: [
      { isRegister: 0, isPlayGame: 0 },
      { isRegister: 1, isPlayGame: 1 },
    ],
  })

  // Six orders bring five yuan, and one that comes after the first week nothing.
  const order = ({ account }: typeof first) => addFeat(account, 'recharged', { yuan: 6 })
  for (let orders = 0; orders < 6; orders++) order(first)
  // Joined eight days ago, so the order below falls outside the first week and adds nothing to the
  // 10 already earned.
  changeAccount(unfinished.account, { createdAt: Date.now() - 8 * DAY })
  order(unfinished)
  expect(friend.earnings).toBe(10)

  // Twelve more newcomers, 12 to 23, with three counted games each. With the first that makes
  // thirteen who played, yet the notices stop at ten.
  for (let number = 12; number < 24; number++) {
    const { account } = await bring(number)
    for (let games = 0; games < 3; games++) play(account, 20)
  }
  expect(thanks()).toBe(10)
  expect((await list()).beMasterNeedNums).toBe(0)
  // A master has no limit.
  order(first)
  // The same newcomer, whose earlier orders had stopped at 10, now adds 2 again.
  expect(friend.earnings).toBe(12)

  // Has to come last, since the steps above still need this account. Fourteen were invited, the
  // first, the unfinished one and twelve more, so thirteen stay listed and the row in `invited`
  // goes with the account.
  forgetAccount(first.account)
  expect([(await list()).inviteList!.length, rows('select 1 from invited where uId = ?', first.account.uId)]).toEqual([13, []])
})

it('celebrates a first game with a medal and a pack, and leaves broken-off games and robots alone', () => {
  const { account } = player()
  const robot = createAccount({ robot: 1, registered: 1 })
  const room = openRoom({ kind: '2_1', size: 5 })!
  ;[account, robot].forEach((person, seat) => (enter(room, person).seat = seat))
  const ending = { role: 1, good: true, won: true, alive: true }
  const outcome = { result: 2, counts: true, best: { good: -1, evil: -1 }, cards: [], story: [] }
  // A game that doesn't count brings neither medal nor pack, and it doesn't use up the first game
  // either: the pack still comes with the next one.
  finish(room, { ...outcome, counts: false, endings: { 0: { ...ending, won: undefined, experience: 0 }, 1: { ...ending, experience: 0 } } })
  expect(waiting(account)).toEqual([])
  finish(room, { ...outcome, endings: { 0: { ...ending, experience: 20 }, 1: { ...ending, experience: 20 } } })
  // A second counted game. `once` keeps it from bringing another pack, but it gives the occasion
  // for the next medal and lowers `surplus_num` from 2 to 1.
  finish(room, { ...outcome, endings: { 0: { ...ending, experience: 20 } } })
  const [medal, pack, next] = waiting(account).map(({ event, content }) => [event, JSON.parse(content)])
  expect([medal, pack]).toMatchObject([
    // It waits since the game before, and knows of this one.
    ['MedalNotice', { desc: '玩完1局游戏', surplus_num: 1 }],
    ['RegBonusNotice', { bonus_title: '新人首局' }],
  ])
  expect(next).toMatchObject(['MedalNotice', { desc: '以好人身份赢下1局故事' }])
  expect(waiting(robot)).toEqual([])
})

/** Medals ask how often, not in which game. */
const nothing = {} as never

it('has pictures of every medal', () => {
  const files = wall.flatMap(({ picture }) => [`${picture}.svg`, `${picture}-grey.svg`])
  // The filter keeps the names of missing files, so a failure shows which pictures are lacking.
  expect(files.filter((file) => !existsSync(new URL(`../files/medal/${file}`, import.meta.url)))).toEqual([])
})

it('awards one medal at a time, and the next with the next occasion', () => {
  const { account } = player()
  // Two medals are due at once, yet each call of `awardNext` hands out one, and the third call
  // finds nothing left.
  for (const feat of ['played', 'wonStoryAsGood'] as const) addFeat(account, feat, nothing)
  expect(awardNext(account)).toMatchObject({ medal_level: 1, desc: '玩完1局游戏', surplus_num: 2, color_pic: '/medal/debut.svg' })
  expect(awardNext(account)).toMatchObject({ color_pic: '/medal/slayer.svg' })
  expect(awardNext(account)).toBeUndefined()
  // A leap over many levels is awarded as one medal of the level reached, 10, not as one for each
  // level between. `surplus_num` is 0 because no higher level follows.
  addFeat(account, 'played', nothing, 10_000)
  expect(awardNext(account)).toMatchObject({ medal_level: 10, surplus_num: 0 })
  expect(medalsOf(account.uId).achievedMedal).toContainEqual({ medalPic: '/medal/debut.svg', medalLevel: 10 })
})

it('sells the first pack once and hands out each of its days once, when it has come', async () => {
  const { account, phone } = player()
  const claim = async (id: number) => (await phone.call(activity.getFirstchargereceive, { id })).code
  const today = dayOf()
  expect(packFor(account)).toMatchObject({ buy_status: 0, show_data_tag: 1 })
  // Before the payment even the first day is refused.
  expect(await claim(1)).toBe(500)
  receivePayment(placeOrder(account, 201), 'receipt of the pack')
  expect(() => placeOrder(account, 201)).toThrow('只能购买一次')
  // Read after the payment, so that the difference below comes from the claims alone.
  const coins = account.coins
  // The first day answers 200 twice but pays 100 coins once. The second day is refused because it
  // has not come yet.
  expect([await claim(1), await claim(1), await claim(2)]).toEqual([200, 200, 500])
  expect(account.coins).toBe(coins + 100)
  expect(packFor(account, today)).toBeUndefined()
  expect(packFor(account, today + 1)).toMatchObject({ buy_status: 1, show_data_tag: 2 })
})

it('leaves newcomers in peace on their first day, and makes one offer at most on any other, to whoever has nothing else to hear', () => {
  const { account } = player()
  const today = dayOf()
  // The day is passed in, so a week can be looked through without moving the clock. Days 2, 4 and
  // 6 bring an offer, the days between none.
  expect([0, 1, 2, 3, 4, 5, 6].map((days) => offerFor(account, today + days)?.notice_type)).toEqual([
    undefined,
    undefined,
    2,
    undefined,
    3,
    undefined,
    6,
  ])
  // Passing a level leaves a notice waiting. Day 4, which had offer 3 a moment ago, now has none,
  // because the notice goes first.
  changeAccount(account, { experience: 120 })
  expect(offerFor(account, today + 4)).toBeUndefined()
})

it('offers no top-up to whoever may not pay, and nothing at all in teenager mode', () => {
  // 1e10 milliseconds are about 115 days, so this player is not of age on any day asked about.
  // Offer 2 falls away, offer 3 stays.
  const { account } = player({ adultAt: Date.now() + 1e10 })
  const today = dayOf()
  expect([2, 4].map((days) => offerFor(account, today + days)?.notice_type)).toEqual([undefined, 3])
  changeAccount(account, { young: 1 })
  expect(offerFor(account, today + 4)).toBeUndefined()
})

it('lets the quiz go once five answers are right', async () => {
  const { account, phone } = player({ creditScore: 70 })
  const send = async (answer: string) => (await phone.call(myCommon.getCreditanswer, { answer })).code
  expect(await send('A,A,A,A,A,A,A,A')).toBe(500)
  // Three answers, even if all were right, stay below the five that are needed.
  expect(await send('D,C,C')).toBe(500)
  expect(account.creditContro).toBe(0)
  expect(await send('D,C,C,B,A,B,A,A')).toBe(200)
  expect(account.creditContro).toBe(1)
})

// Thursday 5 March is open at 19:00 and shut at 22:00, while on Saturday 7 March a win at 23:59
// still counts, and for 2. While it is open `opening` answers the very moment asked about,
// otherwise the next 19:00.
it.each([
  ['2026-03-05T18:59:00+08:00', 0, '2026-03-05T19:00:00+08:00'],
  ['2026-03-05T19:00:00+08:00', 1, '2026-03-05T19:00:00+08:00'],
  ['2026-03-05T22:00:00+08:00', 0, '2026-03-06T19:00:00+08:00'],
  ['2026-03-07T23:59:00+08:00', 2, '2026-03-07T23:59:00+08:00'],
  ['2026-03-08T00:00:00+08:00', 0, '2026-03-08T19:00:00+08:00'],
])('at %s a win counts %i', (time, points, next) => {
  const now = Date.parse(time)
  expect([pointsFor(now), opening(now)]).toEqual([points, Date.parse(next)])
})

it('counts for the contest what is won with people, and nothing that robots win among themselves', () => {
  // The noon set before each test lies before the evening opening, when a win counts 0.
  vi.setSystemTime(Date.parse('2026-03-10T20:00:00+08:00'))
  const contestants = [createAccount({ registered: 1, robot: 1 }), player().account]
  for (const { uId } of contestants) run('insert into contestants (week, uId) values (?, ?)', contestWeek(Date.now()), uId)
  const room = openRoom({ kind: '2_2', size: 5 })!
  const ending = { role: 1, good: true, won: true, experience: 20 }
  // In the first round the robot sits alone and its win brings nothing. In the second the player
  // has joined, and both get a point, the robot too.
  const points = contestants.map((account, seat) => {
    enter(room, account).seat = seat
    finish(room, { result: 2, counts: true, endings: { 0: ending, 1: ending } })
    return contestants.map(({ uId }) => row<{ points: number }>('select points from contestants where uId = ?', uId)!.points)
  })
  expect(points).toEqual([
    [0, 0],
    [1, 1],
  ])
})

it('counts six wins an hour for the contest, however fast somebody loses to a friend', () => {
  const { account } = player()
  const began = Date.parse('2026-02-10T20:00:00+08:00')
  // Entered for the week of `began`, not of the date set before each test, since the clock is
  // moved to February for these games.
  run('insert into contestants (week, uId) values (?, ?)', contestWeek(began), account.uId)
  const room = openRoom({ kind: '3_1', size: 2 })!
  enter(room, account).seat = 0
  const ending = { role: 0, won: true, experience: 20 }
  // Forty wins a minute apart in each of two hours, all before 22:00. Six count in each, so 80
  // wins make 6 and then 12 points.
  const points = [0, 1].map((hour) => {
    for (let minute = 0; minute < 40; minute++) {
      vi.setSystemTime(began + (hour * 60 + minute) * 60_000)
      finish(room, { result: 0, counts: true, endings: { 0: ending } })
    }
    return row<{ points: number }>('select points from contestants where uId = ?', account.uId)!.points
  })
  expect(points).toEqual([6, 12])
})

it('settles the contest of a week once', async () => {
  const { account, phone } = player()
  await phone.call(activity.joinactivity, { activityId: 10002 })
  const week = contestWeek(Date.now())
  // More than the single points that the contestants of an earlier test may hold in this same
  // week, so the player comes first.
  run('update contestants set points = 9 where uId = ?', account.uId)
  // The week is still running, so nothing may be settled yet. Seen from a week later it is over,
  // and the second call must not bring another prize.
  settle()
  expect(waiting(account)).toEqual([])
  const nextWeek = Date.now() + 7 * 86_400_000
  settle(nextWeek)
  settle(nextWeek)
  expect(waiting(account).map(({ event, content }) => [event, JSON.parse(content).config.rank_title])).toEqual([
    ['activityBonusNotice', '第1名'],
  ])
  expect(contestWeek(nextWeek)).toBe(week + 1)
})

it('shows the board of the contest, and where the player stands on it', async () => {
  const { account, phone } = player()
  const board = (given = {}) => phone.call(activity.Nationalactivitylist, { activityId: 10002, type: 1, page: 1, pageNum: 1, ...given })
  // Who has not joined still sees the board, with rank and score 0.
  expect(await board()).toMatchObject({ curUserRank: 0, curUserScore: 0, joinStatus: 0 })
  await phone.call(activity.joinactivity, { activityId: 10002 })
  // Higher than any score given in the other tests, so that rows they left in this week cannot
  // take the first place.
  run('update contestants set points = 99 where uId = ?', account.uId)
  const { userList, ...own } = await board()
  expect(userList).toEqual([{ portrait: account.portrait, nick_name: account.nickName, score: 99 }])
  expect(own).toMatchObject({ curUserRank: 1, curUserScore: 99, joinStatus: 1 })
  // An empty board still has one page, and the rank on the other board doesn't carry over.
  expect(await board({ type: 2 })).toMatchObject({ userList: [], curUserRank: 0, totalPage: 1 })
})

// Exactly a week before the date the other tests start from.
it('knows the full moon', () => expect(isFullMoon(Date.parse('2026-03-03T20:00:00+08:00'))).toBe(true))

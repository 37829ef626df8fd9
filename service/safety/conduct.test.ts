/*
 * Plays out what moves a player's credit, then compares the score and the rows of the credit table
 * with fixed numbers. Some tests send requests as the phones do, others call `rollCall`,
 * `finishGame`, `moveCredit` or `greet` directly, with a time or day of their own where one
 * matters, so that no test has to wait. The bare import of `./conduct` registers the listeners
 * through which finished games, visits and gifts move credit.
 */
import { afterAll, expect, it } from 'vitest'
import { game } from '../../protocol/endpoints/game'
import { gameB } from '../../protocol/endpoints/gameB'
import { myCommon } from '../../protocol/endpoints/myCommon'
import { user } from '../../protocol/endpoints/user'
import { deal, server, sitDown } from '../../tests/unit/table'
import { Visitor } from '../../tests/unit/visitor'
import { type Account, changeAccount, createAccount } from '../accounts/account'
import { moveCredit, takeBack } from '../accounts/credit'
import { greet } from '../accounts/visits'
import { rows } from '../database'
import { catalogue } from '../gifts/catalogue'
import { book } from '../money/ledger'
import { finishedGame } from '../history/finished'
import { rollCall, seen } from '../rooms/presence'
import { finishGame } from '../rooms/results'
import { changed, enter, openRoom } from '../rooms/room'
import { savedRooms } from '../rooms/saved'
import { dayOf } from '../time'
import './conduct'

afterAll(() => server.close())

/**
 * Type and points of each move, oldest first, so `at(-1)` is the latest one.
 */
const linesOf = ({ uId }: Account) =>
  rows<{ type: number; points: number }>('select type, points from credit where uId = ? order by id', uId).map(({ type, points }) => [
    type,
    points,
  ])

const MINUTES = 60_000

it('a game costs whoever left the others waiting', async () => {
  const table = await sitDown(5)
  const { room, teller, players } = table
  await deal(table, [10, 11, 12, 3, 1])
  const accounts = players.map(({ account }) => account)
  for (const account of accounts) changeAccount(account, { creditScore: 85 })
  const people = players.map((_player, seat) => room.round.people.find((person) => person.seat === seat)!)
  const began = room.round.state.began!
  // Lets the game reach a minute after its start: whoever isn't away is marked as seen first,
  // because the roll call judges by `seen`. The teller's seat is in no `away` list, so the story
  // doesn't break off.
  const pass = (minutes: number, away: number[]) => {
    for (const person of room.round.people) if (!away.includes(person.seat)) seen(room, person, began + minutes * MINUTES)
    rollCall(began + minutes * MINUTES)
  }
  // Silence is counted from the start of the game here, not from when people sat down.
  for (const person of room.round.people) person.seen = began
  // The first comes back late, the second never, the third in time; the fourth is out of the game.
  Object.assign((room.round.state as unknown as { players: Record<number, object> }).players[3]!, { died: 1 })
  // Seat 0 is silent through the roll call at minute 4 and back at 5, seat 2 only through minute
  // 2. So seat 0 is marked as missed and stays so after coming back, while seat 2 never is.
  for (const minutes of [1, 2]) pass(minutes, [0, 1, 2, 3])
  for (const minutes of [3, 4]) pass(minutes, [0, 1, 3])
  pass(5, [1, 3])
  expect(people.map(({ wasMissed }) => Boolean(wasMissed))).toEqual([true, true, false, false, false])
  await teller.ask(gameB.dravel_status_switch)
  await teller.ask(game.dravelOver, { type: 1 })
  // From 85, coming back late costs 2 and leaves 83; never coming back costs 4 and leaves 81.
  expect(accounts.map(linesOf).slice(0, 2)).toEqual([[[4, -2]], [[10, -4]]])
  expect(accounts.map(({ creditScore }) => creditScore).slice(0, 2)).toEqual([83, 81])
  // Seat 3 was silent as long as seat 1, but had died, so nobody waited for it.
  expect(linesOf(accounts[3]!)).not.toContainEqual([10, -4])
})

it('a restart forgets no silence, and adds none', () => {
  const room = openRoom({ kind: '2_2', size: 5 })!
  const person = enter(room, createAccount({ registered: 1 }))
  changed(room)
  // 125 seconds of silence are saved as exactly 120 000 ms, never as more than there was.
  Object.assign(person, { offline: true, seen: Date.now() - 125_000 })
  rollCall()
  const kept = savedRooms()
    .find(({ zId }) => zId === room.zId)!
    .read()
  expect(kept.round.people).toMatchObject([{ uId: person.uId, silent: 120_000 }])
})

it('a game played to its end brings a point, and experience by the credit that there was', () => {
  // Three scores lie one point below a round ten. The point for the game lifts 89 to 90, yet the
  // experience is still 15 of 20, since it goes by the score before. The 100 can't rise.
  const scores = [100, 89, 79, 59]
  const accounts = scores.map((creditScore) => createAccount({ registered: 1, creditScore }))
  const room = openRoom({ kind: '2_2', size: 5 })!
  accounts.forEach((account, seat) => (enter(room, account).seat = seat))
  const ending = { role: 1, good: true, won: true, experience: 20 }
  finishGame(room, { result: 2, counts: true, endings: Object.fromEntries(accounts.map((_account, seat) => [seat, ending])) })
  const given = Object.values(finishedGame(room.round.gId)!.endings).map(({ experience }) => experience)
  expect(given).toEqual([20, 15, 10, 0])
  expect(accounts.map(({ experience, games, creditScore }) => [experience, games, creditScore])).toEqual([
    [20, 1, 100],
    [15, 1, 90],
    [10, 1, 80],
    [0, 1, 60],
  ])
})

it('a storyteller who vanishes pays for the story that breaks off', async () => {
  const table = await sitDown(5)
  const { room, teller } = table
  await deal(table, [10, 11, 12, 3, 1])
  const now = Date.now()
  // Seat 15 is the storyteller's. Four minutes of silence end the story in the roll call itself,
  // without any request.
  for (const person of room.round.people) person.seen = person.seat === 15 ? now - 4 * MINUTES : now
  rollCall(now)
  expect([linesOf(teller.account), teller.account.creditScore]).toEqual([[[10, -4]], 96])
})

it('the score stays between 0 and 100, and an event counts once', () => {
  const account = createAccount({ registered: 1, creditContro: 1 })
  moveCredit(account, 'visit', 'visit 1')
  // At 100 there is nothing to gain, and a move of no points leaves no row.
  expect(linesOf(account)).toEqual([])
  // The second 'a' is ignored, so two events of 10 points each leave 80.
  for (const event of ['a', 'a', 'b']) moveCredit(account, 'cheated', event)
  expect([account.creditScore, account.creditContro]).toEqual([80, 1])
  moveCredit(account, 'rude', 'c')
  expect([account.creditScore, account.creditContro]).toEqual([76, 0])
  const { id } = rows<{ id: number }>("select id from credit where event = 'b'")[0]!
  takeBack(account, id)
  // Taking back the same row again changes nothing: 76 + 10 is 86, not 96.
  takeBack(account, id)
  expect(account.creditScore).toBe(86)
  changeAccount(account, { creditScore: 3 })
  moveCredit(account, 'cheated', 'd')
  // The row holds what was really taken: 3 points were left, so 3 and not 10.
  expect(linesOf(account).at(-1)).toEqual([7, -3])
})

it('counts the first visit of a day, and thanks for a month without a blemish', () => {
  const today = dayOf()
  const account = createAccount({ registered: 1, creditScore: 90 })
  // The event is named after the day, so the second visit today adds nothing: 90 + 1 + 1.
  for (const day of [today, today, today + 1]) greet(account, day)
  expect(account.creditScore).toBe(92)
  const spotless = createAccount({ registered: 1 })
  const packs = () => rows('select 1 from notices where uId = ?', spotless.uId).length
  // Greets first, then counts the packs so far. Whole spans of 30 days count: day 29 gives none,
  // 30 and 31 both fall in the first, and 60 completes the second.
  const paid = [today, today + 29, today + 30, today + 31, today + 60].map((day) => (greet(spotless, day), packs()))
  expect(paid).toEqual([0, 0, 1, 1, 2])
})

it('three players of one game agree about a fourth, and gifts in a game count three times a day', async () => {
  const table = await sitDown(5)
  await deal(table, [10, 11, 12, 3, 1])
  const [rude, ...others] = table.players
  const stranger = new Visitor(server).signIn(createAccount({ registered: 1 }).uId)
  const report = (phone: Visitor) =>
    phone.call(user.joinBlackList, { yUId: rude!.account.korvaneId, actionType: 'report', option: 3, gId: table.gId })
  // Four reports, but only two different people from the table: one repeats, and the stranger
  // never sat there. Three are needed.
  for (const phone of [others[0]!, others[0]!, others[1]!, stranger]) expect(await report(phone)).toMatchObject({ code: 200 })
  expect(rude!.account.creditScore).toBe(100)
  await report(others[2]!)
  // A fourth voice costs nothing more, as reports about one game count as one event.
  await report(others[3]!)
  expect(linesOf(rude!.account)).toEqual([[5, -4]])

  // A gift must be worth enough to earn credit, so a cheap one would prove nothing here.
  const dear = catalogue.find(({ row, gift }) => !row.gold && gift.coin_num >= 2)!.gift.gift_id
  book(rude!.account, 'welcome', { coins: 1000 })
  const give = (gId: number) =>
    rude!.call(game.sendGift, {
      giftArr: JSON.stringify([{ giftId: dear, giftType: 1, giftCount: 1, yUId: others[0]!.account.korvaneId, gId }]),
      requestId: `gift ${Math.random()}`,
    })
  changeAccount(rude!.account, { creditScore: 70 })
  // The gift outside a game earns nothing, and of the four inside it the last is over the daily
  // limit: 70 + 3.
  for (const gId of [0, table.gId, table.gId, table.gId, table.gId]) expect(await give(gId)).toMatchObject({ code: 200 })
  expect(rude!.account.creditScore).toBe(73)
  const history = await rude!.call(myCommon.getCreditscorelist, { page: 1, pageNum: 30 })
  expect(history.creditScore).toBe(73)
  // Latest first. Setting the score to 70 by hand left no row, so the rows needn't add up to the
  // score.
  expect(history.dataList!.map(({ add_type, point, type }) => [add_type, point, type])).toEqual([
    ['1', 1, 9],
    ['1', 1, 9],
    ['1', 1, 9],
    ['0', 4, 5],
  ])
})

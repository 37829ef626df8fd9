/*
 * Checks what is counted as a feat and for whom, and that claims reach the handler whose pattern
 * fits the id. All tests share one server, and players act either through direct calls or through
 * a signed-in Visitor. Handlers added with onFeat, addTasks and addBoxes are not taken away after
 * a test, so a later test here must not collide with them: the one for 'recharged' throws.
 */
import { afterAll, afterEach, expect, it, vi } from 'vitest'
import { game } from '../../protocol/endpoints/game'
import { user } from '../../protocol/endpoints/user'
import { type Account, createAccount } from '../accounts/account'
import { createPlayer } from '../accounts/newPlayer'
import { createServer } from '../http/server'
import '../operations'
import { finishGame } from '../rooms/results'
import { enter, openRoom } from '../rooms/room'
import { addBoxes, addTasks } from '../tasks/claims'
import { DAY, dayOf } from '../time'
import { Visitor } from '../../tests/unit/visitor'
import { addFeat, allFeatsOf, featsOf, onFeat } from './feats'

const server = await createServer({ live: false })
afterAll(() => server.close())
afterEach(() => void vi.useRealTimers())

/**
 * What is passed in `more` comes last and so overrides the defaults.
 */
function player(more: Partial<Account> = {}) {
  const account = createPlayer({ registered: 1, nickName: '小满', ...more })
  return { account, phone: new Visitor(server).signIn(account.uId) }
}

it('counts by the days of China, and undoes what its occasion undoes', () => {
  const { account } = player()
  // Midnight in China is 16:00 UTC of the day before, so counting by UTC days would put the first
  // two feats on the same day.
  const midnight = Date.parse('2026-03-10T00:00:00+08:00')
  // The counts 1, 2 and 4 add up differently in each combination, so a wrong sum shows which day
  // was wrongly included.
  for (const [now, count] of [
    [midnight - 1, 1],
    [midnight, 2],
    [midnight + DAY, 4],
  ] as const) {
    // Only Date is faked, so real timers still run for the server.
    vi.useFakeTimers({ toFake: ['Date'], now })
    addFeat(account, 'shared', {}, count)
  }
  const today = dayOf(midnight)
  // From today on gives 2 + 4 = 6, today alone 2, yesterday and today 1 + 2 = 3, and no bounds at
  // all 7.
  const between = [[today], [today, today], [today - 1, today], []].map(([from, to]) => featsOf(account.uId, 'shared', from, to))
  expect(between).toEqual([6, 2, 3, 7])
  onFeat('recharged', () => {
    throw new Error('full disk')
  })
  // The listener's error comes out of addFeat, and the feat that caused it is not kept, while the
  // earlier 7 are untouched.
  expect(() => addFeat(account, 'recharged', { yuan: 6 })).toThrow('full disk')
  expect(allFeatsOf(account.uId)).toEqual(new Map([['shared', 7]]))
})

it('counts games that count, for people alone, and tells of robots, too', () => {
  const { account } = player()
  const robot = createAccount({ robot: 1 })
  const room = openRoom({ kind: '2_2', size: 5 })!
  ;[account, robot].forEach((person, seat) => (enter(room, person).seat = seat))
  const told: unknown[] = []
  onFeat('played', ({ uId }, { game: { kind }, seat }) => told.push([uId, kind, seat]))
  const ending = { role: 1, good: true, won: true, alive: false, experience: 20 }
  const outcome = { result: 2, best: { good: 1, evil: -1 }, endings: { 0: ending, 1: ending } }
  finishGame(room, { ...outcome, counts: false })
  expect([allFeatsOf(account.uId).size, told]).toEqual([0, []])
  // The room finishes twice in this test, so the second ending gets a game number of its own.
  room.round.gId++
  finishGame(room, { ...outcome, counts: true })
  // One win on the good side raises four feats by one each.
  expect(allFeatsOf(account.uId)).toEqual(new Map(['played', 'won', 'wonAsGood', 'wonStoryAsGood'].map((feat) => [feat, 1])))
  expect(told).toEqual([account, robot].map(({ uId }, seat) => [uId, '2_2', seat]))
  // Listeners heard of the robot's game, yet nothing is stored for the robot.
  expect(allFeatsOf(robot.uId).size).toBe(0)
})

it('counts gifts for others by the piece, and whom somebody follows once', async () => {
  const [{ account, phone }, { account: friend }] = [player(), player()]
  const give = (to: Account, giftCount: number) =>
    phone.call(game.sendGift, { giftArr: JSON.stringify([{ yUId: to.korvaneId, gId: 0, giftId: 1, giftCount, giftType: 1 }]) } as never)
  await give(friend, 3)
  // This gift goes to the giver, so its 2 pieces must be missing from `gave` below.
  await give(account, 2)
  const follow = () => phone.call(game.flaction, { yUId: friend.korvaneId, actionType: 'add' })
  await follow()
  await follow()
  await phone.call(user.reportShare, {})
  expect(Object.fromEntries(allFeatsOf(account.uId))).toEqual({ gave: 3, followed: 1, shared: 1 })
  expect(featsOf(friend.uId, 'received')).toBe(3)
})

it('claims tasks and chests where their ids say', async () => {
  const { account, phone } = player()
  // The id is sent as a number and reaches the handler as text. The check sits inside the handler,
  // which gives no rewards.
  addTasks(/^7\d\d$/, ({ uId }, id) => (expect([uId, id]).toEqual([account.uId, '701']), []))
  addBoxes(/^8\d\d$/, () => [{ kind: 'gift', name: '鲜花', picture: '/gift/flower.svg', count: 2 }])
  expect((await phone.call(user.claimTask, { taskId: 701 })).code).toBe(200)
  // 801 fits only the pattern for chests, so it is refused as a task and pays out as a chest.
  expect((await phone.call(user.claimTask, { taskId: 801 })).says).toBe('任务已更新')
  expect((await phone.call(user.claimBox, { boxId: 801 })).bonusData).toEqual([
    { resource_name: '鲜花', resource_thumb: '/gift/flower.svg', resource_count: 2 },
  ])
})

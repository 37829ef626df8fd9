/*
 * Asks the service's operations directly, without a server, and checks what rooms answer about
 * finding, joining, polling, removal and chat. Most questions go through ask, which turns an
 * operation's result or its refusal into one plain object, so that a test can compare either. The
 * bare imports matter for their effect: modules register their operations as they load, and ask
 * looks them up by path. Rooms outlive the test that made them, so each test makes its own players
 * and rooms.
 */
import { expect, it } from 'vitest'
import { type Account, createAccount } from '../accounts/account'
import { follow } from '../accounts/follows'
import { operations, Otherwise, Refusal, Written } from '../api'
import type { GameState } from '../games/game'
import './startCheck'
import { create } from './finding'
import './lists'
import './polls'
import './record'
import { changed, openNextGame, personIn } from './room'
import './submit'

const player = (nickName: string) => createAccount({ nickName, registered: 1 })
const visit = { ip: '', setSession: () => {} }

/** What the service answers to somebody, in whichever form it was made. */
function ask(path: string, account: Account, given: Record<string, string | number> = {}) {
  // Operations read their fields as texts, so numbers become strings first: page 1 goes in as "1".
  const texts = Object.fromEntries(Object.entries(given).map(([key, value]) => [key, String(value)]))
  try {
    // Of several operations under one path, the last one answers.
    const result = operations.get(path)!.at(-1)!.run(texts, { account }, visit)
    if (result instanceof Written) return JSON.parse(result.text)
    return result instanceof Otherwise ? { errno: result.errno, ...(result.payload as object) } : result
  } catch (error) {
    // A refusal is an answer to compare; any other error fails the test.
    if (error instanceof Refusal) return { errno: error.errno, usermsg: error.usermsg }
    throw error
  }
}

it('lists the rooms of friends apart from the others, and private ones nowhere', () => {
  const [me, friend, stranger, hermit] = ['我', '朋友', '路人', '隐士'].map(player) as [Account, Account, Account, Account]
  follow(me.uId, friend.uId)
  const [theirs, other, secret] = [create(friend, '0_1'), create(stranger, '0_1'), create(hermit, '0_1')]
  secret.private = true
  const numbers = (firendStatus: 1 | 2) =>
    ask('/z/Roomlist', me, { firendStatus, page: 1 }).zroomList.map((card: { zroom_id: number }) => card.zroom_id)
  // The friends' list is compared whole, so a stray room would fail it. The other list may hold
  // further rooms and is only searched.
  expect(numbers(1)).toEqual([theirs.zId])
  expect(numbers(2)).toContain(other.zId)
  expect(numbers(2)).not.toContain(secret.zId)
  expect(ask('/z/zroomaction', me, { actionType: 'search', zId: secret.zId }).zroom.gId).toBe(secret.round.gId)
})

it('finds a private room for a friend who mistypes its number, and not for a machine that tries them all', () => {
  const host = player('房主')
  const [secret, open] = [create(host, '0_1'), create(player('别人'), '0_1')]
  secret.private = true
  const search = (account: Account, zId: number) => ask('/z/zroomaction', account, { actionType: 'search', zId }).zroom?.zId
  const [friend, machine] = [player('朋友'), player('机器')]
  for (const wrong of [1, 2, 3]) expect(search(friend, wrong)).toBeUndefined()
  expect(search(friend, secret.zId)).toBe(secret.zId)

  // Every way that takes a number counts.
  for (let wrong = 0; wrong < 10; wrong++) {
    // Two tries a turn, by room number and by game number, so twenty in all against the friend's
    // three.
    search(machine, wrong)
    ask('/g/submitaction', machine, { actionType: 'draveljoin', gId: wrong })
  }
  expect(search(machine, secret.zId)).toBeUndefined()
  expect(ask('/g/submitaction', machine, { actionType: 'draveljoin', gId: secret.round.gId }).usermsg).toContain('输错')
  // Too many misses hide private rooms only; an open one is still found.
  expect(search(machine, open.zId)).toBe(open.zId)
})

/** Quick match, and into the room that it found. */
const match = (account: Account) => {
  const { zroom } = ask('/z/zroomaction', account, { actionType: 'fastDravel', source: 1, gameType: 2, fastType: 1 })
  // The seat has to be taken before the next player searches, or the room would not fill up to the
  // eight that the test counts.
  ask('/g/submitaction', account, { actionType: 'join', gId: zroom.gId })
  return zroom.zId
}

it('matches strangers into one room, and opens another when it is full', () => {
  const found = Array.from({ length: 9 }, (_, at) => match(player(`玩家${at}`)))
  expect(new Set(found.slice(0, 8)).size).toBe(1)
  expect(found[8]).not.toBe(found[0])
})

it('leads a phone that slept through two games to the present one, and lets friends in by a list as old', () => {
  const host = player('房主')
  const room = create(host, '2_1')
  const slept = { gameId: room.round.gId, version: 1 }
  for (let game = 0; game < 3; game++) openNextGame(room)
  changed(room)
  // Read after the loop, because each new game gives the room another number.
  const { gId } = room.round
  expect(ask('/api/v1/dravelgame/realStatus', host, slept).data.nextGId).toBe(gId)
  expect(ask('/g/submitaction', player('朋友'), { actionType: 'draveljoin', gId: slept.gameId }).gId).toBe(gId)
})

it('leads whoever comes back to a running game, and to no other room', () => {
  const host = player('房主')
  const room = create(host, '2_2')
  expect(ask('/sync/status', host)).not.toHaveProperty('gId')
  // The state is set by hand, without a full table; until then the host gets no gId to return to.
  room.round.state = { status: 5000, round: 1, since: 0, until: 0 } satisfies GameState
  changed(room)
  expect(ask('/sync/status', host)).toMatchObject({
    gId: room.round.gId,
    zId: room.zId,
    zroomZtype: 2,
    zroomGametype: 2,
    realNameStatus: 1,
  })
  expect(ask('/g/submitaction', host, { actionType: 'leave', gId: room.round.gId }).errno).toBe(451)
})

it('says "ping" to who is up to date, and tells a removal in the words of each host', () => {
  const [host, guest] = [player('房主'), player('客人')]
  const room = create(host, '2_2')
  const { gId } = room.round
  ask('/g/submitaction', guest, { actionType: 'join', gId })
  const poll = (more = {}) => ask('/api/v1/game/status', guest, { gameId: gId, lastMId: 0, ...more })
  const { version } = poll().data
  // The version from the first answer, sent back unchanged, brings only a short reply; the other
  // address says the same with errno 304.
  expect(poll({ version }).data).toBe('ping')
  expect(ask('/g/dravelstatus', guest, { gId, version })).toEqual({ errno: 304 })
  // What others alone can see changes nothing.
  changed(room)
  expect(poll({ version }).data).toBe('ping')
  ask('/g/dravelspublic', host, { gId, content: '大家好' })
  expect(poll({ version }).data.user.userGame.seqId).toBe(personIn(room.round, guest.uId)!.seat)

  ask('/g/submitaction', host, { actionType: 'kickout', gId, yUId: guest.korvaneId })
  expect(poll().errno).toBe(440)
  // The guest who was removed reads bolActiveKickOut, while a stranger who was never in the room
  // reads bolKickOut.
  expect(ask('/g/dravelstatus', guest, { gId })).toMatchObject({ bolActiveKickOut: 1, bolKickOut: 0 })
  expect(ask('/g/dravelstatus', player('路人'), { gId })).toMatchObject({ bolActiveKickOut: 0, bolKickOut: 1 })
})

it('lets nobody push the record of a game away with a flood of lines', () => {
  const [host, rude] = [player('房主'), player('刷屏的')]
  const { round } = create(host, '2_2')
  ask('/g/submitaction', rude, { actionType: 'join', gId: round.gId })
  const say = (from: Account, content: string) => ask('/g/dravelspublic', from, { gId: round.gId, content })
  // Accepted lines carry no usermsg, so of 25 the filter leaves 25 - 20 = 5 refusals.
  const answers = Array.from({ length: 25 }, (_, n) => say(rude, `刷屏${n}`).usermsg)
  expect(answers.filter(Boolean)).toEqual(Array(5).fill('说得太快了，休息一下吧'))
  // Lines are counted for each speaker, so the host can still talk.
  expect(say(host, '别刷了')).toEqual({})
})

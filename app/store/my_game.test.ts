/*
 * Follows a player through the life of a room: the checks at the door, taking a seat or watching,
 * polling and pushed changes, the move to the next game, and leaving. Service calls are spies with
 * friendly default answers and the room page is a mock, so a test overrides just the answer that
 * it is about and then reads which actions were sent. Time is faked, and most expectations depend
 * on how many milliseconds have been played. Pushed news is played by setting `listening` and
 * calling hearChanges; that flag is shared by the whole module, so tests that raise it lower it
 * again.
 */
import '../../tests/unit/browser'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import * as API from '@/api'
import { shows } from '@/api/changed'
import { connected, listening } from '@/connection'
import { questions } from '@/components/kit/dialogs'
import { shownToast } from '@/components/kit/toast'
import { storage } from '@/platform/storage'
import { storyteller } from '@/rooms/storyteller/storyteller'
import { accompany } from '@/rooms/session/companions'
import { lineTypes } from '../../protocol/lines'
import type { CommentMessage, StorytellerStatus } from '../../protocol/status'
import { useDoor } from './door'
import { useFeed } from './feed'
import { useGame } from './game'
import { useMyGame } from './my_game'
import { useRoads } from './roads'

/**
 * vi.mock is moved above the imports, so what its factory returns has to be hoisted as well, or it
 * would not exist yet.
 */
const pages = vi.hoisted(() => ({
  expectRoom: vi.fn(),
  openRoomPage: vi.fn(async () => true),
  closeRoomPage: vi.fn(),
  isCovered: vi.fn(() => false),
}))
vi.mock('@/rooms/session/page', () => pages)

const ok = { errno: 200, errmsg: '', usermsg: '' }
/**
 * The same text serves as errmsg and usermsg; tests that look at the toast expect to read it
 * there.
 */
const refused = (usermsg = '', errno = 500) => ({ error: { errno, errmsg: usermsg, usermsg } })

/** A status as the service sends it, as far as the store reads it. */
const status = (version: number, given: { status?: number; nextGId?: number; spectator?: 0 | 1; isDie?: 0 | 1 } = {}) =>
  ({
    version,
    game: { status: given.status ?? 1000, round: 0, serverTime: 0, statusStartTime: 0, overTime: 0, statusData: {} },
    zroom: { num: 12, type: 0, lockSeats: [], roleConfig: { max: 12 }, backGroundIndex: 1, hostBackGroundList: [] },
    user: { isHost: 1, userGame: { isDie: given.isDie ?? 0 } },
    userList: { userNum: 1, user: [{ isEmpty: 1 }] },
    bolSpectator: given.spectator ?? 0,
    spectatorNum: 0,
    msgList: { msgNum: 0, msg: [] },
    lastMId: 0,
    nextGId: given.nextGId ?? 0,
  }) as unknown as StorytellerStatus

/**
 * `room` is what the roads are given and `place` what the page is opened with: gType 1 with zType
 * 2 becomes game_dvn.
 */
const room = { gId: 70, zId: 1234, gType: 1, zType: 2, source: 1 }
const place = { gameName: 'game_dvn', gameId: 70, roomId: 1234 } as const

/**
 * By default all goes well: the name is verified, actions succeed, and a poll brings version 1 of
 * a room in phase 1000.
 */
const setUp = () => ({
  check: vi.spyOn(API.game, 'checkStartGame').mockResolvedValue({ error: ok, realNameStatus: 1, youngStatus: 2, creditScore: 100 }),
  act: vi.spyOn(API.game, 'submitAction').mockResolvedValue({ error: ok }),
  match: vi.spyOn(API.game, 'quickGame').mockResolvedValue({ error: ok, zroom: { gId: 70, zId: 1234, gameType: 1, zType: 2, source: 1 } }),
  poll: vi.spyOn(API.my_game, 'gameDvn').mockResolvedValue({ code: 200, message: '', data: status(1) }),
  feed: vi.spyOn(API.my_game, 'gameMessage').mockResolvedValue({ code: 200, message: '', data: 'ping' }),
  result: vi.spyOn(API.gameB, 'real_overdata').mockResolvedValue({ code: 200, message: '', data: undefined }),
})
let api: ReturnType<typeof setUp>
let game: ReturnType<typeof useMyGame>
let roads: ReturnType<typeof useRoads>
let door: ReturnType<typeof useDoor>
/**
 * Reads the calls since the last mockClear, so a test that clears the spy after entering counts
 * from there.
 */
const sent = () => api.act.mock.calls.map(([given]) => given.actionType)
/**
 * Zero milliseconds still let settled promises run on, which is how a test waits for an answer
 * without moving the clock.
 */
const soon = (milliseconds = 0) => vi.advanceTimersByTimeAsync(milliseconds)

beforeEach(() => {
  vi.restoreAllMocks()
  // This day is a Wednesday, on which the test about teenagers relies.
  vi.useFakeTimers({ now: Date.parse('2026-03-04T12:00:00Z') })
  storage.clear()
  pages.openRoomPage.mockReset().mockResolvedValue(true)
  pages.closeRoomPage.mockReset()
  shownToast.value = undefined
  // Stores belong to the active Pinia, so the new one must stand before they are fetched below;
  // otherwise they would carry the state of the test before.
  setActivePinia(createPinia())
  api = setUp()
  game = useMyGame()
  roads = useRoads()
  door = useDoor()
})
afterEach(() => game.clearGameStore(false))

/** In the room, with its first status applied. */
async function inRoom(given?: Parameters<typeof status>[1]) {
  // Set before entering, because entering asks for the status; the last wait lets that answer be
  // applied.
  api.poll.mockResolvedValue({ code: 200, message: '', data: status(1, given) })
  await roads.joinGame(room)
  await game.enterRoom(place, storyteller)
  await soon()
}

describe('at the door', () => {
  it('asks once for several looks at the home page, a second after the last', async () => {
    door.checkStartGame()
    await soon(600)
    door.checkStartGame()
    // The second look came at 600 ms and starts the second anew: nothing has been asked by 1599
    // ms, and one call goes out at 1600.
    await soon(999)
    expect(api.check).not.toHaveBeenCalled()
    await soon(1)
    expect(api.check).toHaveBeenCalledTimes(1)
    expect(door.progressGame).toBe(false)
  })

  it('leads back to a running game, and then looks for no other', async () => {
    api.check.mockResolvedValue({
      error: ok,
      realNameStatus: 0,
      youngStatus: 2,
      gId: 9,
      zId: 4321,
      zroomZtype: 2,
      zroomGametype: 2,
      zroomSource: 1,
    })
    // Type 2 with zType 2 opens game_dvn_ai, although game_dvn was asked for. The unverified name
    // in this answer does not bar the way back into a running game.
    await roads.fastGame('game_dvn')
    expect(api.match).not.toHaveBeenCalled()
    expect(pages.openRoomPage).toHaveBeenCalledWith({ gameName: 'game_dvn_ai', gameId: 9, roomId: 4321 })
  })

  it('waits for the start check and then finds the room that was asked for', async () => {
    await roads.fastGame('game_dvn')
    expect(api.match).toHaveBeenCalledWith({ actionType: 'fastDravel', source: 1, gameType: 1 })
    expect(sent()).toEqual(['draveljoin'])
  })

  it.each([
    ['nobody without a verified name', { realNameStatus: 0, youngStatus: 2 }, 'realNameStatusShow'],
    ['no teenager on a Wednesday', { realNameStatus: 1, youngStatus: 1 }, 'youngStatusShow'],
  ] as const)('lets in %s, whichever road they take', async (_who, answer, dialog) => {
    api.check.mockResolvedValue({ error: ok, ...answer })
    for (const road of [
      () => roads.joinGame(room),
      () => roads.spectateGame(room),
      () => roads.searchGame(1234),
      () => roads.createGame({ gameRouter: 'game_dvn', gameNum: 1 }),
    ]) {
      // Lowered before each road, so that no road passes on a dialog that an earlier one has
      // raised.
      door[dialog] = false
      await road()
      expect(door[dialog]).toBe(true)
    }
    expect(sent()).toEqual([])
    expect(api.match).not.toHaveBeenCalled()
  })

  it('says so when the network is away, and can be tried again', async () => {
    // Just the first check fails. The second attempt gets the default answer and takes a seat, so
    // a failure must not leave the door blocked.
    api.check.mockRejectedValueOnce(new Error())
    await roads.fastGame('game_dvn')
    expect(shownToast.value?.text).toContain('无网络')
    await roads.fastGame('game_dvn')
    expect(sent()).toEqual(['draveljoin'])
  })
})

describe('coming in', () => {
  it('watches where no seat is free, reads why, and takes one in the next game', async () => {
    // Refuses the seat alone; the request to watch that follows gets the default answer.
    api.act.mockResolvedValueOnce(refused('游戏已经开始'))
    await roads.joinGame(room)
    expect(sent()).toEqual(['draveljoin', 'spectate'])
    expect(pages.openRoomPage).toHaveBeenCalledWith(place)
    expect(shownToast.value?.text).toBe('游戏已经开始，先观战一局')
    api.act.mockClear()
    await game.enterRoom(place, storyteller)
    game.applyStatus(status(2, { spectator: 1 }))
    // The player had asked for a seat, so the next game is tried with draveljoin although the
    // status says that they watch now.
    await game.joinNewGame(71)
    expect(sent()).toEqual(['draveljoin'])
  })

  it('goes on watching where that was the wish, or the next game has no seat either', async () => {
    await roads.spectateGame(room)
    await game.enterRoom(place, storyteller)
    game.applyStatus(status(2, { spectator: 1 }))
    // Here watching was the wish itself, so no seat is tried in game 71.
    await game.joinNewGame(71)
    expect(sent()).toEqual(['spectate', 'spectate'])
    // Turning the wish round by hand makes game 72 try for a seat first; once that is refused, the
    // player falls back to watching.
    game.wantsSeat = true
    api.act.mockResolvedValueOnce(refused('房间已满'))
    await game.joinNewGame(72)
    expect(sent()).toEqual(['spectate', 'spectate', 'draveljoin', 'spectate'])
  })

  it('shows the room at once when the answer to a quick match has brought a seat, and asks for nothing that it told', async () => {
    // Taken before the one-off answer is set below, because this call would use it up.
    const reply = await api.match({ actionType: 'fastDravel', source: 1, gameType: 1 })
    // status() names no gId; 70 ties this status to the room that the match has found.
    const entered = { ...status(7), zroom: { ...status(7).zroom, gId: 70 } }
    api.match.mockImplementationOnce(async () => {
      // The status arrives while the call is still under way, before its reply is returned.
      shows.entered!(entered)
      return { ...reply, changed: { entered } }
    })
    await roads.fastGame('game_dvn')
    expect(sent()).toEqual([])
    expect(pages.openRoomPage).toHaveBeenCalledWith(place)
    // Not awaited: version 7 has to be there at once, and the first poll then asks for what is
    // newer than 7.
    void game.enterRoom(place, storyteller)
    expect(game.version).toBe(7)
    expect(api.poll).toHaveBeenCalledWith({ gameId: 70, version: 7 })
  })

  it('keeps nothing of a room that lets nobody in', async () => {
    // Refuses both the seat and the wish to watch, so no room is left to be in and both ids return
    // to 0.
    api.act.mockResolvedValue(refused('房间已解散'))
    await roads.joinGame(room)
    expect(shownToast.value?.text).toBe('房间已解散')
    expect([game.gameId, game.roomId]).toEqual([0, 0])
  })

  it('knows no other kinds of room', async () => {
    await roads.joinGame({ ...room, gType: 3 })
    expect(shownToast.value?.text).toBe('房间类型不存在')
    expect(sent()).toEqual([])
  })

  it('leaves a room again whose page did not open', async () => {
    // The seat is already taken when the page fails to open, so it has to be given back with a
    // leave.
    pages.openRoomPage.mockResolvedValue(false)
    await roads.joinGame(room)
    expect(sent()).toEqual(['draveljoin', 'leave'])
    expect(game.gameId).toBe(0)
  })
})

describe('with a room left open behind', () => {
  beforeEach(async () => {
    await inRoom()
    useGame().setHangingRoom({ gId: 70, zId: 1234, logo: '', title: '' })
    // Forgets the draveljoin of coming in, so that the tests below see just what they cause
    // themselves.
    api.act.mockClear()
  })

  it('asks only when there is another room to go to, and stays if the player does', async () => {
    // With no other room named there is nothing to decide, and no question may come up. The count
    // of questions below covers this call too.
    expect(await door.validateBeforeGame()).toBe(true)
    const search = vi.spyOn(API.game, 'roomAction').mockResolvedValueOnce(refused('没有找到这个房间') as never)
    await roads.searchGame(9999)
    expect([questions.length, sent()]).toEqual([0, []])

    search.mockResolvedValue({ error: ok, zroom: { gId: 80, zId: 4321, gameType: 1, zType: 2, source: 1 } })
    // Not awaited yet, because the search stands still until the question is answered; awaiting it
    // here would never end.
    const going = roads.searchGame(4321)
    await soon()
    questions[0]!.answer(false)
    await going
    expect([game.roomId, sent()]).toEqual([1234, []])
  })

  it('is left before the player enters another one', async () => {
    const going = roads.joinGame({ ...room, gId: 80, zId: 4321 })
    await soon()
    questions[0]!.answer(true)
    await going
    // The order matters: the old room gets its leave before the new one is asked for a seat.
    expect([game.roomId, sent()]).toEqual([4321, ['leave', 'draveljoin']])
  })
})

describe('in the room', () => {
  it('asks every two seconds, with the version that it shows', async () => {
    await inRoom()
    api.poll.mockClear()
    // Four seconds hold two turns. Both name version 1, since the answers brought nothing newer.
    await soon(4000)
    expect(api.poll.mock.calls).toEqual([[{ gameId: 70, version: 1 }], [{ gameId: 70, version: 1 }]])
  })

  it('hears what changes by itself, asks seldom meanwhile, and asks at once for what it missed', async () => {
    await inRoom()
    api.poll.mockClear()
    // Changes may have been missed before the connection stood, so it is followed by one poll at
    // once.
    listening.value = true
    await soon()
    expect(api.poll).toHaveBeenCalledTimes(1)
    api.poll.mockClear()
    // `from` equals the version on show, so the changes can be written into the status by their
    // paths, without a poll.
    game.hearChanges({
      gId: 70,
      from: 1,
      version: 2,
      changes: [
        ['game.status', 7000],
        ['userList.userNum', 5],
      ],
    })
    expect([game.phase, game.status?.userList.userNum, game.version]).toEqual([7000, 5, 2])
    // News of game 69 is disregarded, although its `from` would fit version 2.
    game.hearChanges({ gId: 69, from: 2, version: 3, changes: [['game.status', 9000]] })
    // At the usual pace these 26 seconds would have brought 13 polls.
    await soon(26_000)
    expect([game.phase, api.poll.mock.calls.length]).toEqual([7000, 0])
    // An answer to something else that it did says as much.
    await game.reachVersion(2)
    // Reaching version 2, which is already on show, began the quiet time anew: 52 seconds have
    // passed since the news, and still nobody asks.
    await soon(26_000)
    expect(api.poll).not.toHaveBeenCalled()
    // Now 32 seconds have passed since the last word, and the seldom poll has come due.
    await soon(6000)
    expect(api.poll).toHaveBeenCalledTimes(1)
    // Version 2 is on show and this news starts from 3. The step between is lost, so the whole
    // status is asked for at once.
    game.hearChanges({ gId: 70, from: 3, version: 4, changes: [] })
    expect(api.poll).toHaveBeenCalledTimes(2)
    await soon(20_000)
    listening.value = connected.value = false
    await soon(2000)
    api.poll.mockClear()
    listening.value = connected.value = true
    await soon()
    expect(api.poll).toHaveBeenCalledTimes(1)
    // Connected again, the room goes back to the slow pace: one poll for what was missed and none
    // at the next two turns.
    await soon(4000)
    expect(api.poll).toHaveBeenCalledTimes(1)
    // A connection may break and stand again between two turns, and the answer that it asks for may be lost.
    listening.value = false
    await soon()
    api.poll.mockClear()
    api.poll.mockRejectedValueOnce(new Error('Lost'))
    listening.value = true
    await soon()
    expect(api.poll).toHaveBeenCalledTimes(1)
    // Six seconds are far less than the quiet time. After a lost answer the room must not wait as
    // long as one that is up to date.
    await soon(6000)
    expect(api.poll).toHaveBeenCalledTimes(2)
    // Left raised, this would slow the polls of the tests that follow.
    listening.value = false
  })

  it('asks for the gifts and comments that came with news which it could not use', async () => {
    const comment = { mType: lineTypes.comment, mId: 5, content: '晚上好', user: {} } as CommentMessage
    const feed = { msgList: { msgNum: 1, msg: [comment] }, lastMId: 5 }
    await inRoom()
    listening.value = true
    await soon()
    // The news and this answer carry the same comment, mId 5, and the list must end up holding it
    // once.
    api.feed.mockResolvedValueOnce({ code: 200, message: '', data: feed })
    game.hearChanges({ gId: 70, from: 2, version: 3, changes: [], feed })
    await soon(60_000)
    expect(useFeed().waitDanMuList).toEqual([comment])
    listening.value = false
  })

  it('shows what an own call has changed before that is answered, and asks only when no word of it comes', async () => {
    await inRoom()
    listening.value = true
    await soon()
    api.poll.mockClear()
    // Kept as a promise, because the news that fulfils it is played on the next line.
    const vote = shows.room!(2)
    game.hearChanges({ gId: 70, from: 1, version: 2, changes: [['game.status', 7000]] })
    await vote
    // Version 2 is on show by now, so this must settle without the clock moving; under fake timers
    // a wait would hang here.
    await shows.room!(2)
    expect([game.phase, api.poll.mock.calls.length]).toEqual([7000, 0])
    const lost = shows.room!(3)
    api.poll.mockResolvedValue({ code: 200, message: '', data: status(3) })
    // No news of version 3 comes, so within this second one poll fetches it.
    await soon(1000)
    await lost
    expect([game.version, api.poll.mock.calls.length]).toEqual([3, 1])
    // Whoever still lacks it asks again at the next turn.
    api.poll.mockRejectedValueOnce(new Error('Lost'))
    const behind = shows.room!(4)
    await soon(1000)
    // The wait ends even though its poll was lost, so an own call is never held up for good; the
    // version is made up for at the next turn.
    await behind
    api.poll.mockResolvedValue({ code: 200, message: '', data: status(4) })
    await soon(2000)
    expect(game.version).toBe(4)
    listening.value = false
  })

  it('drops an answer that is older than what it shows, or belongs to a room that was left', async () => {
    await inRoom()
    // Version 5 is applied, then version 4 arrives late. Its phase 4000 must not replace 7000.
    api.poll.mockResolvedValue({ code: 200, message: '', data: status(5, { status: 7000 }) })
    await game.refreshStatus()
    api.poll.mockResolvedValue({ code: 200, message: '', data: status(4, { status: 4000 }) })
    await game.refreshStatus()
    expect(game.phase).toBe(7000)

    let answer = (_reply: Awaited<ReturnType<typeof api.poll>>) => {}
    // The promise hands out its resolver as soon as it is made, so `answer` can settle the poll
    // later, after the room has been cleared.
    api.poll.mockReturnValue(new Promise((done) => (answer = done)))
    void game.refreshStatus()
    game.clearGameStore()
    // Version 6 would be newer than all that was shown, but its game has been left, so the phase
    // stays 0.
    answer({ code: 200, message: '', data: status(6, { status: 7000 }) })
    await soon()
    expect(game.phase).toBe(0)
  })

  it.each([
    [440, '您已被踢出房间'],
    [441, '因长时间离线，您已离开房间'],
  ])('ends with code %i', async (code, text) => {
    await inRoom()
    api.poll.mockResolvedValue({ code, message: '' })
    await game.refreshStatus()
    expect(pages.closeRoomPage).toHaveBeenCalled()
    expect([game.gameId, game.gameName, shownToast.value?.text]).toEqual([0, '', text])
    api.poll.mockClear()
    // At two seconds a turn, five polls would fall into this time if the room were still alive.
    await soon(10_000)
    expect(api.poll).not.toHaveBeenCalled()
  })

  it('follows the room when it plays something else, without leaving it', async () => {
    await inRoom()
    pages.openRoomPage.mockClear()
    api.act.mockClear()
    const changed = status(2)
    // Type 1 with zType 3 is game_liar; the ids stay the same, so it is still the same room.
    Object.assign(changed.zroom, { zType: 3, gameType: 1 })
    api.poll.mockResolvedValue({ code: 200, message: '', data: changed })
    // Whoever buys diamonds meanwhile comes back first.
    pages.isCovered.mockReturnValue(true)
    await soon(4000)
    expect([pages.openRoomPage.mock.calls, game.gameName]).toEqual([[], place.gameName])
    pages.isCovered.mockReturnValue(false)
    // Two turns pass with the same answer, yet the page is opened once.
    await soon(4000)
    expect(pages.openRoomPage.mock.calls).toEqual([[{ ...place, gameName: 'game_liar' }]])
    // The page of the old game is never shown what the new one tells.
    expect(game.status).toBeUndefined()
    expect([game.roomId, sent()]).toEqual([1234, []])
  })

  it('moves on to the next game once, with the result of the last', async () => {
    await inRoom({ status: 7000 })
    const result = { gameResult: 2, addExperience: 10, medalCompleteList: [] }
    api.result.mockResolvedValue({ code: 200, message: '', data: result as never })
    // Answers by game: 70 is over and names 71 as its successor, while 71 has just begun in phase
    // 1000.
    api.poll.mockImplementation(async ({ gameId }) => ({
      code: 200,
      message: '',
      data: gameId === 70 ? status(2, { status: 15_000, nextGId: 71 }) : status(3),
    }))
    api.act.mockClear()
    // Three turns fit in here; the end of game 70 may start the move and fetch the result a single
    // time.
    await soon(6000)
    expect(sent()).toEqual(['draveljoin'])
    expect(api.result).toHaveBeenCalledTimes(1)
    expect([game.gameId, game.phase, game.result]).toEqual([71, 1000, result])
  })

  it('tries the next game again when it was refused, and goes without a result that never comes', async () => {
    await inRoom({ status: 7000 })
    // The result fails at each request, so game 71 is reached just because the move does not
    // depend on it.
    api.result.mockRejectedValue(new Error())
    api.poll.mockImplementation(async ({ gameId }) => ({
      code: 200,
      message: '',
      data: gameId === 70 ? status(2, { status: 15_000, nextGId: 71 }) : status(3),
    }))
    api.act.mockResolvedValueOnce(refused())
    await soon(12_000)
    expect(game.gameId).toBe(71)
  })
})

describe('going out', () => {
  it('stays, polling, while the service refuses to let go', async () => {
    await inRoom()
    api.act.mockResolvedValue(refused('游戏中不可以退出房间', 451))
    await game.quitGame()
    expect(game.gameId).toBe(70)
    expect(shownToast.value?.text).toBe('游戏中不可以退出房间')
    api.poll.mockClear()
    // One poll in two seconds shows that the refused exit has not stopped the usual pace.
    await soon(2000)
    expect(api.poll).toHaveBeenCalledTimes(1)
  })

  it('asks nothing in the middle of a game, unless one only watches', async () => {
    await inRoom({ status: 7000 })
    api.act.mockClear()
    // In phase 7000 somebody alive with a seat is stopped on the phone, before the service is
    // asked.
    await game.quitGame()
    expect([sent(), shownToast.value?.text]).toEqual([[], '游戏中不可以退出房间'])

    // The room of somebody dead stays open behind other pages.
    await inRoom({ status: 7000, isDie: 1 })
    api.act.mockClear()
    await game.quitGame()
    expect([sent(), useGame().hangRoomBool, game.gameId]).toEqual([[], true, 70])
    // Otherwise the room would still count as left open behind when the next case comes in.
    useGame().setHangingRoom()

    await inRoom({ status: 7000, spectator: 1 })
    api.act.mockClear()
    await game.quitGame()
    // Who watches goes out by spectateout, where a seat is given up by leave.
    expect(sent()).toEqual(['spectateout'])
  })

  it('is out before it comes in again', async () => {
    await roads.joinGame(room)
    // setTimeout passes its third argument on to `done`, so the leave is answered with success
    // after 500 ms.
    api.act.mockImplementationOnce(() => new Promise((done) => setTimeout(done, 500, { error: ok })))
    // Both start together; the join has to hold back until the leave is answered, or the late
    // leave could undo the new seat.
    const [left, joined] = [game.quitGame(false), roads.joinGame(room)]
    await soon()
    expect(sent()).toEqual(['draveljoin', 'leave'])
    await soon(500)
    await Promise.all([left, joined])
    expect(sent()).toEqual(['draveljoin', 'leave', 'draveljoin'])
  })

  it('leaves nothing behind, even when the voice fails', async () => {
    const voice = { enter: vi.fn(), leave: vi.fn(() => Promise.reject(new Error('no engine'))) }
    const forget = accompany(voice)
    vi.spyOn(console, 'error').mockImplementation(() => {})
    // Watching matters here: with a seat, phase 7000 would stop quitGame before it reached the
    // voice.
    await inRoom({ status: 7000, spectator: 1 })
    expect(voice.enter).toHaveBeenCalledWith(place)
    await game.quitGame()
    // Undone before the expectations, so that a failing one does not leave this voice attached for
    // later tests.
    forget()
    expect(voice.leave).toHaveBeenCalledTimes(1)
    expect(pages.closeRoomPage).toHaveBeenCalledTimes(1)
    expect([game.gameId, game.gameName, game.phase, game.isRunning, game.isWatching, game.firstRequest]).toEqual([
      0,
      '',
      0,
      false,
      false,
      false,
    ])
  })

  it('ends voice and polls with the page, and finds the running game again from home', async () => {
    await inRoom({ status: 7000 })
    api.act.mockClear()
    // With false the phase that stops a plain quit does not hold the page back: the store is
    // emptied, the service is told nothing, and progressGame marks the game to return to.
    await game.quitGame(false)
    expect([game.gameId, sent(), door.progressGame]).toEqual([0, [], true])
  })
})

describe('what the phone keeps', () => {
  it('resets the volumes with another room, and the notes with another game', () => {
    game.setRoomId(1234)
    game.setRoooStorageInfo({ callVolume: 40 })
    game.setGameId(70)
    game.setGameStorageInfo({ userRoleMark: { 10001: 3 } })
    // Setting the same room again must keep the call volume of 40; room 1235 further down brings
    // it back to 100.
    game.setRoomId(1234)
    expect(game.rooomStorageInfo).toMatchObject({ callVolume: 40, soundEffectVolume: 100 })
    game.setGameId(71)
    game.setRoomId(1235)
    expect(game.rooomStorageInfo.callVolume).toBe(100)
    expect(game.gameStorageInfo).toEqual({})
  })
})

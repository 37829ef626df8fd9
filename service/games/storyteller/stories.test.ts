/*
 * Plays whole stories with robots in the seats and a clock that the tests push forward. `second`
 * moves the time and lets the room and the robots act on it, and `until` repeats this until a
 * condition holds, so that phases come about through play and aren't set by hand. `alone` brings
 * one person and eight robots to the night, from where the tests go on to an ending or to a
 * storyteller who falls silent. One test has no person at all and works on the room directly.
 */
import { afterAll, afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { chat } from '../../../protocol/endpoints/chat'
import { game } from '../../../protocol/endpoints/game'
import { gameB } from '../../../protocol/endpoints/gameB'
import { myCommon } from '../../../protocol/endpoints/myCommon'
import { join } from '../../rooms/coming'
import { finishedGame } from '../../history/finished'
import { beat } from '../../rooms/loop'
import { rollCall } from '../../rooms/presence'
import { letRobotsAct } from '../../rooms/robots'
import { openRoom, personIn, type Room, roomOfGame } from '../../rooms/room'
import { idleRobot } from '../../world/people'
import { Player, server } from '../../../tests/unit/table'

/** Whole games against robots, from the first seat to the next game. Time passes as fast as the machine can. */

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())
afterAll(() => server.close())

/**
 * Only `Date` is faked, so a jump of the clock sets nothing going by itself: the loop and the
 * robots are called by hand, after the new time is set.
 */
function second() {
  vi.setSystemTime(Date.now() + 1000)
  beat()
  letRobotsAct()
}

function until(room: Room, isSo: () => boolean) {
  // The condition is tested first, so no time passes if it holds already. The limit of 3000
  // simulated seconds turns a stuck game into an error instead of an endless loop.
  for (let seconds = 0; !isSo(); seconds++) {
    if (seconds > 3000) throw new Error(`Nothing goes on in phase ${room.round.state.status}`)
    second()
  }
}

/** One person opens a room, and robots come. */
async function alone() {
  const table = { gId: 0 }
  const teller = new Player(table)
  const { zroom } = await teller.call(game.quickGame, { actionType: 'createdravel', source: 1, zType: 2, gameType: 1 })
  table.gId = zroom!.gId
  const room = roomOfGame(table.gId)!
  // Nine people are the storyteller and eight robots. The host is left out of the check, as it
  // starts the game instead of getting ready.
  until(room, () => room.round.people.length === 9 && room.round.people.every(({ ready, uId }) => ready || uId === room.host))
  expect(await teller.act('dravelstart')).toBe('')
  until(room, () => room.round.state.status === 3000)
  const { roleConfig = [] } = await teller.call(game.dravelRoleRandom, { zId: room.zId, nums: 8 })
  // Nine candidates against eight cards: at least one is left over in every draw.
  const free = [10, 11, 12, 13, 14, 15, 16, 17, 18].find((id) => !roleConfig.includes(id))!
  expect(
    await teller.ask(myCommon.changedravelrealroomrole, {
      zId: room.zId,
      roleConfig: JSON.stringify(roleConfig),
      drunkardShowRoleId: free,
    }),
  ).toBe('')
  until(room, () => room.round.state.status === 14000)
  return { teller, room, roleConfig, phase: () => room.round.state.status }
}

const seatsOf = async (teller: Player) => (await teller.look()).userList.user.flatMap((seat) => (seat.isEmpty ? [] : seat))

describe('one person tells a story to robots', () => {
  it.each([
    [2, '好人阵营胜利', [true, false]],
    [1, '坏人阵营胜利', [false, true]],
    [3, '游戏提前结束', [undefined, undefined]],
  ] as const)('to its end %i: %s', async (type, text, [goodWon, evilWon]) => {
    const { teller, room, roleConfig, phase } = await alone()
    const { gId } = room.round
    const demon = (await seatsOf(teller)).find(({ userGame }) => userGame.selfRole === 1)!.userGame.seqId

    // A question at night, and an answer that names somebody.
    const receiver = { receiver_id: demon + 1, talk_type: 1 }
    // `receiver_id` counts seats from 1, while `demon` counts from 0.
    expect(await teller.read(chat.sendGameChatMessage, { ...receiver, text: '今晚要杀谁？' })).toMatchObject({ content: '今晚要杀谁？' })
    const said = async () => (await teller.read(chat.getGameChatRecords, receiver)).rows.map(({ content }) => content)
    // More than twenty seconds into the phase the robot has had time to reply. Rows come newest
    // first, so index 0 is then its answer and no longer the question; "3号" in it means seat 2.
    until(room, () => room.round.state.since < Date.now() - 20_000)
    expect((await said())[0]).toMatch(/\d+号/)
    const victim = Number(/(\d+)号/.exec((await said())[0]!)![1]) - 1
    expect(await teller.ask(game.dravelSetDie, { ySeqId: victim, type: 1 })).toBe('')

    await teller.ask(gameB.dravel_status_switch)
    for (let time = 0; time < 60; time++) second()
    expect(room.round.record.filter(({ mType }) => mType === 11).length).toBeGreaterThan(3)
    await teller.ask(gameB.dravel_status_switch)
    // The nominator is the seat after the victim, or the one after that if the first would be the
    // demon itself: with victim 6 and demon 7 it is (6 + 2) % 8 = 0.
    expect(
      await teller.ask(gameB.dravel_launchnomination, {
        launchSeqId: (victim + 1) % 8 === demon ? (victim + 2) % 8 : (victim + 1) % 8,
        ySeqId: demon,
      }),
    ).toBe('')
    until(room, () => phase() === 12000)
    until(room, () => phase() === 10000)
    const [day] = await teller.read(chat.DravelGameVoteDataRequest)
    const { voteTrue, voteFalse } = day!.voteData[0]!.list
    // The victim's seat must be in one of the two lists as well. Sorting as text is enough for
    // single digits.
    expect([day!.roundTitle, [...voteTrue, ...voteFalse].sort()]).toEqual(['第2天', [0, 1, 2, 3, 4, 5, 6, 7]])

    expect(await teller.ask(game.dravelOver, { type })).toBe('')
    const over = await teller.look()
    // The old game can still be looked at in 15000 while the room already holds the next round.
    expect([over.game.status, over.nextGId]).toEqual([15000, room.round.gId])
    const result = await teller.read(gameB.real_overdata)
    const everybody = [...result.niceUser.user, ...result.badUser.user]
    expect(everybody.map(({ userGame }) => userGame.selfRole).sort((a, b) => a - b)).toEqual([...roleConfig].sort((a, b) => a - b))
    expect(result).toMatchObject({ gameResult: type, bolSelfBad: 0, addExperience: type === 3 ? 0 : 20 })
    expect(result.gameUserStreamList!.find((line) => line.includes('小恶魔'))!.slice(3)).toBe('小恶魔')
    expect(result.streamList!.at(-1)).toEqual({ round: 999, string: text })
    const { endings } = finishedGame(gId)!
    expect([endings[result.niceMvpSeqId]!.won, endings[result.badMvpSeqId]!.won]).toEqual([goodWon, evilWon])

    // The same people wait for the next game.
    expect([room.round.state.status, room.round.people.length]).toEqual([1000, 9])
  })
})

it('robots tell each other stories that somebody wins', () => {
  for (let players = 8; players <= 11; players++) {
    const room = openRoom({ kind: '2_1', size: 12, lively: players + 1 })!
    // The `<=` seats one robot more than there are players: the storyteller, who also gets an
    // ending below.
    for (let seat = 0; seat <= players; seat++) join(room, idleRobot())
    const { gId } = room.round
    until(room, () => room.round.gId !== gId)
    const { result, endings, story } = finishedGame(gId)!
    expect([1, 2]).toContain(result)
    expect(Object.keys(endings)).toHaveLength(players + 1)
    expect(story!.length).toBeGreaterThan(2)
  }
})

it('a story whose storyteller is gone doesn’t hold its players', async () => {
  const { teller, room } = await alone()
  const { gId } = room.round
  await teller.look()
  // After 170 seconds of silence the storyteller only counts as offline; at 181 the story is
  // broken off and not kept as a finished game. The `look` before marks the start of that silence.
  vi.setSystemTime(Date.now() + 170_000)
  rollCall()
  expect([room.round.gId, personIn(room.round, teller.account.uId)!.offline]).toEqual([gId, true])
  vi.setSystemTime(Date.now() + 11_000)
  rollCall()
  expect(room.round.state.status).toBe(1000)
  expect(room.round.record.at(-1)!.content).toContain('说书人离开太久')
  expect(finishedGame(gId)).toBeUndefined()
})

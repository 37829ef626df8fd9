/*
 * Follows a party from its first morning to its end: phases turned by hand, votes called by the
 * storyteller, and what becomes of the story when that seat falls empty. Requests go through the
 * players as in a real room, while time is moved by skipping a phase, by handing a later moment to
 * the roll call or by a faked date. The last test lets robots tell whole stories. Seat 15 is the
 * storyteller's throughout.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { game } from '../../../protocol/endpoints/game'
import { gameB } from '../../../protocol/endpoints/gameB'
import { EVIL_WON, GOOD_WON, phase } from '../../../protocol/games/drovask'
import { finishedGame } from '../../history/finished'
import { skip } from '../../rooms/loop'
import { rollCall, seen } from '../../rooms/presence'
import { letRobotsAct } from '../../rooms/robots'
import { personIn } from '../../rooms/room'
import { whoSits } from '../../rooms/seats'
import { playOut } from '../../../tests/unit/playout'
import { STORYTELLER } from '../town/town'
import { party } from '.'
import type { ToldTown } from './state'
import { deal, Player, sitDown } from '../../../tests/unit/table'

// One test below fakes the date; left in place, it would reach into the tests that follow.
afterEach(() => void vi.useRealTimers())

const PARTY = 4
const [DEMON, ...TOWN] = [1, 13, 14, 15] as const

/** Four friends in the morning of their first day. */
async function morning() {
  // Dealing leaves the table in its first night, so a single switch brings the day.
  const table = await sitDown(4, PARTY)
  await deal(table, [DEMON, ...TOWN])
  await table.teller.ask(gameB.dravel_status_switch)
  return table
}
const stands = ({ room }: Awaited<ReturnType<typeof morning>>) => [room.round.state.status, room.round.state.round]

it('goes from day to night and back by hand, with votes whenever the storyteller calls them', async () => {
  const table = await morning()
  const { teller, players } = table
  expect(stands(table)).toEqual([phase.day, 2])
  expect(await players[1]!.ask(game.dravelLaunchVote, { ySeqId: 0 })).toBe('只有说书人可以操作')
  // A party goes from day straight to night, so the phase in which players nominate never comes.
  expect(await players[1]!.ask(gameB.dravel_realnomination, { ySeqId: 0 })).toBe('只有在提名阶段才可以发起提名')

  await teller.ask(game.dravelSetDie, { ySeqId: 3, type: 1 })
  expect(await teller.ask(game.dravelLaunchVote, { ySeqId: 3 })).toBe('该玩家已死亡')
  expect(await teller.ask(game.dravelLaunchVote, { ySeqId: 0 })).toBe('')
  expect(stands(table)).toEqual([phase.voting, 2])
  for (const [seat, player] of players.entries()) await player.act('dravelvote', { vote: seat ? 1 : 0, ySeqId: 0 })
  // The vote ends with the last voice, without its time running out. The round stays 2, because a
  // new day begins only when coming from a night.
  expect(stands(table)).toEqual([phase.day, 2])
  // Seat 0 voted against and the others for it. The 0 here is the demon's seat, not a sign for
  // nobody.
  expect((await teller.look()).game.statusData.condemnedSeqId).toBe(0)
  // Whoever is silent is against nobody.
  await teller.ask(game.dravelLaunchVote, { ySeqId: 0 })
  await players[1]!.act('dravelvote', { vote: 1, ySeqId: 0 })
  // Only seat 1 has voted, so the vote has to be ended by its time.
  skip(table.room)
  expect((table.room.round.state as ToldTown).votes.at(-1)!.voteData.at(-1)!.list).toEqual({ voteTrue: [1], voteFalse: [] })
  await teller.ask(gameB.dravel_status_switch)
  expect(stands(table)).toEqual([phase.night, 3])
})

it('goes on with whoever takes the place of a storyteller who left', async () => {
  const table = await morning()
  const { teller, players, watcher, room } = table
  expect(await players[0]!.act('leave')).toBe('游戏中不可以退出房间')
  expect(await watcher.act('spectatesit', { seqId: 15 })).toBe('游戏已经开始')
  // Whoever watches sees no roles; the same person sees all four after taking the storyteller's
  // seat.
  expect((await watcher.look()).userList.user.map((seat) => (seat.isEmpty ? 0 : seat.userGame.selfRole)).some(Boolean)).toBe(false)
  expect(await teller.act('leave')).toBe('')
  // The first player becomes host, but being host doesn't make them storyteller, as the next
  // refusal shows.
  expect(room.host).toBe(players[0]!.account.uId)
  // Who plays silences no opponent.
  expect(await players[0]!.ask(game.dravelSetSpeak, { ySeqId: 1, type: 1 })).toBe('游戏中只有说书人可以禁言')

  // A player can't change over to the empty seat, and a watcher can take no seat but that one.
  expect(await players[1]!.act('spectatesit', { seqId: 15 })).toBe('游戏已经开始')
  expect(await watcher.act('spectatesit', { seqId: 4 })).toBe('游戏已经开始')
  expect(await watcher.act('spectatesit', { seqId: 15 })).toBe('')
  const { userList } = await watcher.look()
  expect(userList.user.slice(0, 4).map((seat) => (seat.isEmpty ? 0 : seat.userGame.selfRole))).toEqual([DEMON, ...TOWN])
  const { gId } = room.round
  expect(await watcher.ask(game.dravelLaunchVote, { ySeqId: 0 })).toBe('')
  expect(await watcher.ask(game.dravelOver, { type: 2 })).toBe('')
  expect(room.round.state.status).toBe(phase.waiting)
  // A vote was called, but nobody has voted: naming a winner earns nobody anything.
  const { counts, endings } = finishedGame(gId)!
  // Each of the five endings gives its won, or its experience where there is no won, and all of
  // them are 0.
  expect([counts, ...Object.values(endings).map(({ won, experience }) => won ?? experience)]).toEqual([false, 0, 0, 0, 0, 0])
})

it('waits a minute for a storyteller who vanished, and for one whom nobody misses as long as for anybody', async () => {
  const { teller, watcher, room } = await morning()
  const leadsBack = async () => (await teller.call(game.checkStartGame, { deviceId: '' })).gId
  const later = Date.now() + 61_000
  const tells = () => whoSits(room.round, STORYTELLER)?.uId
  // More than a minute has passed, but nobody else has been seen since, so the storyteller keeps
  // the seat.
  rollCall(later)
  expect(tells()).toBe(teller.account.uId)
  // Now somebody is there at that later time, and the next roll call frees the seat. The one who
  // vanished is still led back to the same story.
  seen(room, personIn(room.round, watcher.account.uId)!, later)
  rollCall(later)
  expect([tells(), await leadsBack()]).toEqual([undefined, room.round.gId])

  // The first to take the moon goes on, and that may be who had it.
  expect(await teller.act('spectatesit', { seqId: STORYTELLER })).toBe('')
  expect(await watcher.act('spectatesit', { seqId: STORYTELLER })).toBe('游戏已经开始')
})

it('leaves friends the same time to go on with a story whenever its storyteller goes; then a robot does', async () => {
  const { teller, watcher, room, ...table } = await morning()
  // Stays in the room when both storytellers have left, so the story still has a watcher.
  const friend = new Player({ gId: table.gId })
  await friend.act('spectate')
  // Only the date is faked: real timers keep running, so awaited requests still come to an end.
  vi.useFakeTimers({ toFake: ['Date'] })
  // Moves the clock on from where it stands, gives the robots one turn and tells who leads now.
  // The seconds of successive calls add up.
  const tellerAfter = (seconds: number) => {
    vi.setSystemTime(Date.now() + seconds * 1000)
    letRobotsAct()
    return whoSits(room.round, STORYTELLER)
  }
  await teller.act('leave')
  expect(tellerAfter(0)).toBeUndefined()
  await watcher.act('spectatesit', { seqId: STORYTELLER })
  expect(tellerAfter(60)?.uId).toBe(watcher.account.uId)
  await watcher.act('leave')
  expect([tellerAfter(0), tellerAfter(40)]).toEqual([undefined, undefined])
  // The wait starts anew when the second storyteller leaves: after 40 seconds the seat is still
  // empty, after 40 + 6 = 46 a robot has it.
  expect(tellerAfter(6)?.robot).toBe(true)
})

it.each([4, 9])('is told to its end by robots at a table of %i', (count) => {
  let votes = 0
  // A short story may do without a vote, but not ten of them.
  for (let story = 0; story < 10; story++) {
    // Adds one for each state reported during a vote, so the sum shows that votes took place, not
    // how many.
    const end = playOut(party, [...Array(count).keys(), 15], Math.random, ({ status }) => void (votes += Number(status === phase.voting)))
    expect([GOOD_WON, EVIL_WON]).toContain(end.result)
  }
  expect(votes).toBeGreaterThan(0)
})

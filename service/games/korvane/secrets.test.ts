/*
 * Checks at the level of raw replies that nobody receives more than their role allows. Each test
 * gets a fresh room with seven players and one watcher, whose game is driven by setting the clock
 * to the next deadline. The same status is then read through several viewers' eyes and compared,
 * including details such as line numbers that could give a secret away indirectly.
 */
import { afterAll, beforeEach, expect, it } from 'vitest'
import { ASSASSIN, BOSS, ENCHANTRESS, hint, KNIGHT, phase, SEER, SERVANT } from '../../../protocol/games/korvane'
import { game } from '../../../protocol/endpoints/game'
import { short } from '../../../protocol/endpoints/short'
import type { KorvaneStatus } from '../../../protocol/status'
import { join, watch } from '../../rooms/coming'
import { create } from '../../rooms/finding'
import { beat } from '../../rooms/loop'
import { Player, server } from '../../../tests/unit/table'
import type { Korvane } from './state'

/** Reads the raw replies of everybody at the table and of somebody who watches, through a game with all that can be secret. */

const roles = [SEER, KNIGHT, SERVANT, SERVANT, ASSASSIN, ENCHANTRESS, BOSS]
const { evil, seerOrEnchantress: either } = hint

let players: Player[]
let watcher: Player
let room: ReturnType<typeof create>
afterAll(() => server.close())

/**
 * Read afresh on each call, because the room moves on between calls and a stored state would go
 * stale.
 */
const state = () => room.round.state as Korvane
const wait = () => beat(state().until)
const look = (viewer: Player): Promise<KorvaneStatus> => viewer.read(short.gameS, { lastMId: 0 })
const waitFor = (status: number) => {
  while (state().status !== status) wait()
}

beforeEach(async () => {
  // All players share this one object. It starts without a real game number, since they exist
  // before the room does, and setting gId later reaches all of them at once.
  const table = { gId: 0 }
  players = roles.map(() => new Player(table))
  watcher = new Player(table)
  room = create(players[0]!.account, '0_1')
  room.size = roles.length
  table.gId = room.round.gId
  for (const { account } of players.slice(1)) join(room, account)
  watch(room, watcher.account)
  for (const player of players) await player.act('ready')
  await players[0]!.act('dravelstart')
  // The deal has to be over before the roles are replaced, or it would overwrite them.
  waitFor(phase.cards)
  // The cards were shuffled; the test likes to know who is who.
  Object.assign(state(), { roles: { ...roles }, captain: 0, goddess: [6] })
})

const known = ({ userList }: KorvaneStatus) =>
  userList.user.slice(0, roles.length).map((seat) => (seat.isEmpty ? -1 : seat.userGame.showRole))
const knowledge = () => Promise.all([...players, watcher].map(async (viewer) => known(await look(viewer))))

it('shows each player whom their role sees, and a spectator nobody', async () => {
  // Rows are viewers and columns are seats, with the watcher last. The knight gets the same hint
  // for seats 0 and 5 and can't tell them apart, and the seer's row shows 0 for the BOSS on seat
  // 6.
  const dealt = [
    [SEER, 0, 0, 0, evil, evil, 0],
    [either, KNIGHT, 0, 0, 0, either, 0],
    [0, 0, SERVANT, 0, 0, 0, 0],
    [0, 0, 0, SERVANT, 0, 0, 0],
    [0, 0, 0, 0, ASSASSIN, ENCHANTRESS, BOSS],
    [0, 0, 0, 0, ASSASSIN, ENCHANTRESS, BOSS],
    [0, 0, 0, 0, ASSASSIN, ENCHANTRESS, BOSS],
    [0, 0, 0, 0, 0, 0, 0],
  ]
  expect(await knowledge()).toEqual(dealt)
  waitFor(phase.vote)
  expect(await knowledge()).toEqual(dealt)
})

it('tells neither votes before they are counted nor ever who laid which card', async () => {
  const [seer, , , , assassin] = players as [Player, Player, Player, Player, Player]
  waitFor(phase.team)
  await seer.ask(game.tSubmit, { actionType: 'tmsubmit', seqIds: '0,4' })
  waitFor(phase.vote)
  // Everybody but the captain votes, with seat 2 against. One vote is held back so that the count
  // can't happen yet and the lists have to stay empty.
  for (const player of players.slice(1)) await player.ask(game.tSubmit, { actionType: 'tmvote', vote: player === players[2] ? 2 : 1 })
  const team = async () => (await look(watcher)).game.taskResult['1']!.records[0]!
  expect(await team()).toMatchObject({ teamAgreeSeqId: '', teamAgainstSeqId: '' })
  await seer.ask(game.tSubmit, { actionType: 'tmvote', vote: 1 })
  expect(await team()).toMatchObject({ teamAgreeSeqId: '0,1,3,4,5,6', teamAgainstSeqId: '2' })

  waitFor(phase.mission)
  // The server time is set to 0 because it differs between two reads, and the whole rest is
  // compared as text.
  const told = async () => JSON.stringify({ ...(await look(watcher)).game, serverTime: 0 })
  const before = await told()
  expect(await assassin.ask(game.tSubmit, { actionType: 'tkvote', vote: 2 })).toBe('')
  // The only difference a watcher may notice is that seat 4 has laid a card, not which one.
  expect(await told()).toBe(before.replace('"doneSeqIdList":[]', '"doneSeqIdList":[4]'))
  expect((await look(seer)).game.statusData.badRoleTips).toBe('')
  expect((await look(assassin)).game.statusData.badRoleTips).toContain('1张失败牌')
  waitFor(phase.done)
  expect((await look(watcher)).game.taskResult['1']).toMatchObject({ isSuccess: 2, failAgainstCount: 1 })
})

it('asks the evil side alone about an early attack, and shows its picks to nobody else', async () => {
  const [seer, , , , assassin, enchantress, boss] = players as [Player, Player, Player, Player, Player, Player, Player]
  waitFor(phase.team)
  // Leaves out the server time, which changes anyway, so that two reads can be compared as a
  // whole.
  const heard = async (viewer: Player) => {
    const {
      game: { serverTime: _time, ...rest },
      ...status
    } = await look(viewer)
    return { ...status, rest }
  }
  const before = await heard(seer)
  await assassin.act('fattack')
  // Not even a gap in the numbers of the lines tells that something was said.
  expect(await heard(seer)).toEqual(before)
  await seer.ask(game.sendProcess, { content: '出发吧' })
  // The question to the evil side came in between. If it had used up a number visible to the seer,
  // this would have grown by two.
  expect((await look(seer)).lastMId).toBe(before.lastMId + 1)
  const mustAnswer = async (viewer: Player) => (await look(viewer)).game.bolFAttackAsk
  // The assassin has asked and so need not answer, while the enchantress must.
  expect(await Promise.all([seer, assassin, enchantress, watcher].map(mustAnswer))).toEqual([0, 0, 1, 0])
  const asked = async (viewer: Player) => (await look(viewer)).msgList.msg.some(({ mType }) => mType === 5)
  expect(await Promise.all([seer, assassin, enchantress, boss, watcher].map(asked))).toEqual([false, false, true, true, false])
  for (const friend of [enchantress, boss]) await friend.act('fattackvote', { vote: 1 })
  waitFor(phase.attack)
  const hushed = '坏人刺杀不允许好人发言'
  // The same attempt is refused for different reasons: the seer is silenced by the attack, the
  // watcher may not speak anyway.
  expect(await seer.ask(game.sendProcess, { content: '不是我' })).toBe(hushed)
  expect(await watcher.ask(game.sendProcess, { content: '不是他' })).toBe('观战中不能发言')
  // Nor does it fly across the room, or stand in its notice.
  for (const [viewer, answer] of [
    [seer, hushed],
    [watcher, hushed],
    [enchantress, ''],
  ] as const)
    expect(await viewer.ask(game.sendDanMu, { content: '梅林是1号' })).toBe(answer)
  expect(await seer.ask(game.bulletin, { zId: room.zId, bulletin: '梅林是1号' })).toBe(hushed)
  // Whoever opened the room plays against the others, and can silence none of them.
  expect(await seer.ask(game.dravelSetSpeak, { ySeqId: 5, type: 1 })).toBe('这个房间里不能禁言')
  expect(await enchantress.ask(game.sendProcess, { content: '我觉得是1号' })).toBe('')
  await enchantress.ask(game.preAttack, { seqId: 0 })
  // Counts the picks on seat 0 as the viewer sees them. An empty list has to look the same as
  // having nothing to hide.
  const picks = async (viewer: Player) => {
    const [seat] = (await look(viewer)).userList.user
    return seat!.isEmpty ? -1 : seat!.userGame.attackData!.length
  }
  expect(await Promise.all([seer, assassin, watcher].map(picks))).toEqual([0, 1, 0])
  // By now everybody hears who is evil, but not yet who is who.
  expect(known(await look(watcher))).toEqual([0, 0, 0, 0, evil, evil, evil])
  await assassin.ask(game.attack, { seqId: 0 })
  waitFor(phase.attacked)
  expect((await look(watcher)).game.statusData).toMatchObject({ killResult: 1, killSeqId: 0 })

  const { gId } = room.round
  // The game is read after the room has gone on to the next one. The shared table still holds the
  // old number, so the result has to remain available to those who played.
  while (room.round.gId === gId) wait()
  expect(await enchantress.read(short.gameO, { lastMId: 0 })).toMatchObject({ gameResult: 0, bolSelfEvil: 1, resType: 4 })
})

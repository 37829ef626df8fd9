/*
 * Checks that the replies of a running story give its viewers no roles but those they may know.
 * One table is led from the deal through a night, a day with a nomination and into the next night,
 * and the same expectations are run again in each phase. The other tests ask what a former spy, a
 * role outside the edition and a reader after the end may get. The hook seats a fresh `table`
 * before each test; tests that need another size replace it.
 */
import { afterAll, beforeEach, expect, it } from 'vitest'
import { gameB } from '../../../protocol/endpoints/gameB'
import { game } from '../../../protocol/endpoints/game'
import { myCommon } from '../../../protocol/endpoints/myCommon'
import type { StorytellerStatus } from '../../../protocol/status'
import { leave } from '../../rooms/coming'
import { deal, Player, server, sitDown, type Table } from '../../../tests/unit/table'

/** Reads the raw replies of everybody in every phase of a day and a night. */

const [DRUNK, POISONER, IMP, MONK, CHEF, SAINT] = [6, 3, 1, 17, 13, 9] as const
/** By seat; the drunk believes to be a soldier. */
const roles = [DRUNK, POISONER, IMP, MONK, CHEF, 14, 12, SAINT, 15]
const SOLDIER = 21

let table: Table
beforeEach(async () => {
  table = await sitDown(roles.length)
})
afterAll(() => server.close())

/**
 * Pairs of held and shown role by seat: [6, 21] is the drunk who believes to be a soldier. The cut
 * to nine seats makes the result as long as the lists it is compared with.
 */
const known = ({ userList }: StorytellerStatus) =>
  userList.user.slice(0, roles.length).map((seat) => (seat.isEmpty ? undefined : [seat.userGame.selfRole, seat.userGame.showRole]))

/**
 * A hidden role arrives as 0 and not as a missing value, so a leak in any seat breaks the
 * equality.
 */
const nothing = () => roles.map(() => [0, 0])
const own = (seat: number, role: number) => nothing().with(seat, [role, role])

async function everybodyKeepsTheirSecrets() {
  const { teller, players, watcher } = table
  const [drunk, poisoner, imp, monk] = players as [Player, Player, Player, Player]
  const asDealt = roles.map((role) => (role === DRUNK ? [DRUNK, SOLDIER] : [role, role]))
  // The two evil players know each other's cards; the seven other seats must stay [0, 0] for them.
  const evil = nothing().with(1, [POISONER, POISONER]).with(2, [IMP, IMP])
  expect(known(await teller.look())).toEqual(asDealt)
  // The drunk gets [21, 21]: even its own seat must not tell it of the 6 that the storyteller sees
  // there.
  expect(known(await drunk.look())).toEqual(own(0, SOLDIER))
  expect(known(await poisoner.look())).toEqual(evil)
  expect(known(await imp.look())).toEqual(evil)
  expect(known(await monk.look())).toEqual(own(3, MONK))
  expect(known(await watcher.look())).toEqual(nothing())
  // Nobody's account id is anybody else's business.
  const text = JSON.stringify(await monk.look())
  for (const { account } of [teller, drunk, watcher]) expect(text).not.toContain(account.uId)
}

const next = () => table.teller.ask(gameB.dravel_status_switch)
const status = async () => (await table.watcher.look()).game.status
const isDead = async (viewer: Player, seat: number) => {
  const found = (await viewer.look()).userList.user[seat]!
  return found.isEmpty ? undefined : found.userGame.isDie
}

it('tells nobody anything before the cards are dealt', async () => {
  for (const viewer of [table.teller, ...table.players, table.watcher]) expect(known(await viewer.look())).toEqual(nothing())
})

it('keeps every secret from the cards to the next night, also of and from the dead', async () => {
  const { teller, players, watcher, wait } = table
  // The empty `wait` keeps the deal from running on, so phase 4000 can be looked at before the
  // real one below leads to 14000.
  await deal({ ...table, wait: () => {} }, roles, SOLDIER)
  expect(await status()).toBe(4000)
  await everybodyKeepsTheirSecrets()

  wait()
  expect(await status()).toBe(14000)
  await everybodyKeepsTheirSecrets()
  // Seat 3 is the monk, whose view is checked again in each later phase: dying must not open any
  // other card to it.
  await teller.ask(game.dravelSetDie, { ySeqId: 3, type: 1 })
  // A death at night is found in the morning.
  expect([await isDead(teller, 3), await isDead(players[3]!, 3), await isDead(watcher, 3)]).toEqual([1, 0, 0])

  for (const phase of [7000, 10000]) {
    await next()
    expect(await status()).toBe(phase)
    await everybodyKeepsTheirSecrets()
    expect(await isDead(watcher, 3)).toBe(1)
  }
  await players[4]!.ask(gameB.dravel_realnomination, { ySeqId: 2 })
  // Here time alone moves the vote on and back to 10000; the storyteller switches nothing until
  // the next loop.
  for (const phase of [10500, 11000, 12000, 10000]) {
    expect(await status()).toBe(phase)
    await everybodyKeepsTheirSecrets()
    wait()
  }
  for (const phase of [13000, 14000]) {
    await next()
    expect(await status()).toBe(phase)
    await everybodyKeepsTheirSecrets()
  }
})

const askAsSpy = (player: Player, gId: number) => player.ask(game.dravelGetSpyContent, { gId })
it('keeps what it tells the spy from whoever spied in the game before', async () => {
  const [SPY, news] = [5, '1号圣徒，2号间谍']
  const cards = [SAINT, SPY, IMP, MONK, CHEF, 14]
  const { teller, players, room } = (table = await sitDown(cards.length))
  const [saint, spy] = players as [Player, Player]
  await deal(table, cards)
  const before = room.round.gId
  await teller.ask(game.dravelOver, { type: 3 })
  teller.table.gId = room.round.gId

  // They change seats, and the other one gets the card.
  for (const player of [saint, spy]) await player.act('spectatetree')
  // The index is the new seat: the former spy takes seat 0 and the former saint seat 1, where the
  // same `cards` put the spy.
  for (const [seqId, player] of [spy, saint].entries()) await player.act('spectatesit', { seqId })
  for (const player of players) await player.act('ready')
  await teller.act('dravelstart')
  table.wait()
  await deal(table, cards)
  await teller.ask(gameB.send_night_news, { news: JSON.stringify([{ seqId: 1, text: news }]) })
  expect(await askAsSpy(saint, room.round.gId)).toBe('')
  expect((await teller.call(game.dravelGetSpyContent, { gId: room.round.gId })).strContent).toBe('1圣徒 2间谍 3小恶魔 4僧侣 5厨师 6共情者')
  // No news was sent in the first game, so its spy must get this refusal and not the text meant
  // for the second.
  expect(await askAsSpy(spy, before)).toBe('说书人还没有告诉你消息')
})

it('knows no roles but those of its edition', async () => {
  const { teller, players, room } = (table = await sitDown(6))
  const { id } = await players[0]!.read(myCommon.addRole, { name: '暗礁', group: 1, ability_s: '只有作者知道', is_open: 0 })
  await teller.ask(gameB.set_fabled, { zId: room.zId, fabled_ids: `${id},201` })
  expect((await teller.look()).zroom.fabledIds).toBe('201')
  // A role written by a player can't be what the drunk believes to be. The same cards are accepted
  // right after with 21.
  await expect(deal(table, [CHEF, 14, 15, DRUNK, POISONER, IMP], id)).rejects.toThrow('请选择酒鬼要假扮的角色')
  await deal(table, [CHEF, 14, 15, DRUNK, POISONER, IMP], SOLDIER)
  expect(await teller.ask(gameB.dravel_become, { ySeqId: 0, role: id })).toBe('没有这个角色')
})

it('is read afterwards by those who were there, and by nobody else', async () => {
  const { teller, players, watcher, gId, room } = table
  await deal(table, roles, SOLDIER)
  await teller.ask(game.dravelOver, { type: 3 })
  const stranger = new Player({ gId })
  const read = (reader: Player) => reader.ask(game.gameDuplication, { gId })
  expect(await Promise.all([teller, players[0]!, watcher, stranger].map(read))).toEqual(['', '', '', '没有找到这局游戏'])
  // A player who leaves the room can still read the game; a watcher loses it on leaving.
  leave(room, players[0]!.account.uId)
  leave(room, watcher.account.uId)
  expect(await Promise.all([players[0]!, watcher].map(read))).toEqual(['', '没有找到这局游戏'])
})

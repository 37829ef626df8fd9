/*
 * Tries the private chat of a running game through the endpoints that phones use: who may write to
 * whom, who is told, how unread lines are counted, and what robots remember of public talk. A
 * fresh table of six is seated before each test and holds no cards until `deal`. The helpers look
 * a partner up in the asker's list and send its ids on, so a seat that is not listed throws before
 * any message is sent.
 */
import { afterAll, beforeEach, expect, it, vi } from 'vitest'
import { chat } from '../../protocol/endpoints/chat'
import { game } from '../../protocol/endpoints/game'
import { gameB } from '../../protocol/endpoints/gameB'
import { deal, type Player, server, sitDown, type Table } from '../../tests/unit/table'
import * as socket from '../socket'
import { memoryOf } from './partners'

const [STORYTELLER, EVIL_SIDE, ASSISTANT] = [15, -1, 100001]
/** Seats 1 and 2 are evil. */
const roles = [13, 3, 1, 14, 15, 9]

let table: Table
beforeEach(async () => {
  table = await sitDown(roles.length)
})
afterAll(() => server.close())

const partners = (player: Player) => player.read(gameB.game_realList)
async function partner(player: Player, seat: number) {
  const found = (await partners(player)).find(({ seq_id }) => seq_id === seat)
  if (!found) throw new Error(`Nobody to write to on ${seat}`)
  return found
}
/**
 * What the service refuses is read as undefined, so a partner who is listed but closed gives false
 * here.
 */
const write = async (player: Player, seat: number, text: string) =>
  Boolean(await player.read(chat.sendGameChatMessage, { ...(await partner(player, seat)), text }))
const lines = async (player: Player, seat: number) =>
  (await player.read(chat.getGameChatRecords, { ...(await partner(player, seat)) })).rows
const seats = async (player: Player) => (await partners(player)).map(({ seq_id }) => seq_id)
const next = () => table.teller.ask(gameB.dravel_status_switch)

it('opens with the cards, to those who play', async () => {
  const { teller, players, watcher } = table
  expect(await partners(teller)).toEqual([])
  await deal(table, roles)
  expect(await seats(teller)).toEqual([0, 1, 2, 3, 4, 5, ASSISTANT])
  expect(await seats(players[0]!)).toEqual([STORYTELLER, ASSISTANT])
  expect(await seats(players[1]!)).toEqual([STORYTELLER, EVIL_SIDE, ASSISTANT])
  expect(await partners(watcher)).toEqual([])
})

it('carries a whisper to one person, who is told of it and sees how much is new', async () => {
  await deal(table, roles)
  const { teller, players } = table
  const tell = vi.spyOn(socket, 'tell')
  // Blanks at both ends go and the line break inside becomes one space, so `data` expects a single
  // line.
  expect(await write(teller, 0, '  你的邻座里\n有一名坏人 ')).toBe(true)
  const data = [expect.objectContaining({ content: '你的邻座里 有一名坏人', user_id: teller.account.korvaneId })]
  // Each side is told of the conversation by the other's number, which is the seat plus one: 1 for
  // seat 0, 16 for the storyteller on 15. The writer comes first.
  expect(tell.mock.calls).toEqual([
    [teller.account.uId, 'event_game_talk', expect.objectContaining({ receiver_id: 1, data })],
    [players[0]!.account.uId, 'event_game_talk', expect.objectContaining({ receiver_id: 16, data })],
  ])
  tell.mockRestore()
  await write(teller, 0, '晚安')

  const heard = await partner(players[0]!, STORYTELLER)
  expect(heard).toMatchObject({ unread_num: 2, msg_text: '晚安', talk_type: 1 })
  expect(await lines(players[0]!, STORYTELLER)).toMatchObject([
    { content: '晚安' },
    { content: '你的邻座里 有一名坏人', user_id: teller.account.korvaneId },
  ])
  await players[0]!.read(chat.setGameChatRead, { ...heard })
  expect(await partner(players[0]!, STORYTELLER)).toMatchObject({ unread_num: 0 })
  // Seat 3 asks for its own talk with the storyteller, which is empty, as the whispers went to
  // seat 0.
  expect(await lines(players[3]!, STORYTELLER)).toEqual([])
  // The storyteller has not marked anything as read, yet their own lines do not count as unread.
  expect(await partner(teller, 0)).toMatchObject({ unread_num: 0 })
})

it('keeps the evil channel to evil players', async () => {
  await deal(table, roles)
  const { teller, players } = table
  await write(players[2]!, EVIL_SIDE, '今晚动4号')
  expect(await partner(players[1]!, EVIL_SIDE)).toMatchObject({ unread_num: 1, talk_type: 2 })
  expect(await lines(players[1]!, EVIL_SIDE)).toMatchObject([{ content: '今晚动4号' }])
  // The ids are taken from an evil player's list, since `partner` would throw for the others
  // before the service could refuse them.
  const channel = await partner(players[1]!, EVIL_SIDE)
  for (const other of [players[0]!, teller]) {
    expect(await other.read(chat.getGameChatRecords, { ...channel })).toBeUndefined()
    expect(await other.read(chat.sendGameChatMessage, { ...channel, text: '你们好' })).toBeUndefined()
  }
})

it('lets players whisper to each other while they talk freely, and read it later', async () => {
  const [, , , ann, bob] = table.players as [Player, Player, Player, Player, Player]
  await deal(table, roles)
  await next()
  expect(await seats(ann)).toEqual([STORYTELLER, ASSISTANT, 0, 1, 2, 4, 5])
  expect(await write(ann, 4, '我是共情者')).toBe(true)
  await next()
  // Talking freely is over, so the seats that said nothing are gone from the list; seat 3 stays
  // because of its line, but can only be read.
  expect(await seats(bob)).toEqual([STORYTELLER, ASSISTANT, 3])
  expect(await lines(bob, 3)).toMatchObject([{ content: '我是共情者' }])
  expect(await write(bob, 3, '收到')).toBe(false)
  expect(await write(bob, STORYTELLER, '我想查3号')).toBe(true)
})

it('has phrases for the storyteller alone, for each role that plays', async () => {
  await deal(table, roles)
  const tips = await table.teller.read(gameB.game_story_game_talk_tips)
  expect(tips.map(({ name }) => name)).toEqual(['厨师', '投毒者', '小恶魔', '共情者', '占卜师', '圣徒'])
  expect(tips.every(({ operation, suggestion }) => operation.length && suggestion.length)).toBe(true)
  expect(await table.players[0]!.read(gameB.game_story_game_talk_tips)).toBeUndefined()
})

it('robots hear comments like anything else that players say, in its place', async () => {
  await deal(table, roles)
  const { players, watcher, room } = table
  await players[0]!.ask(game.sendProcess, { content: '大家好' })
  await players[1]!.ask(game.sendDanMu, { content: '我怀疑3号' })
  await watcher.ask(game.sendDanMu, { content: '是4号' })
  await players[2]!.ask(game.sendProcess, { content: '不是我' })
  const { round } = room.round.state
  const heard = memoryOf(room, 3).lines.flatMap(({ publicSeqId, content, mRound }) =>
    publicSeqId === undefined ? [] : [[publicSeqId, content, mRound]],
  )
  // The watcher's comment is missing, and the one from seat 1 stands between the two speeches, as
  // lines are ordered by `mId`.
  expect(heard).toEqual([
    [0, '大家好', round],
    [1, '我怀疑3号', round],
    [2, '不是我', round],
  ])
})

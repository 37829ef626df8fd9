/*
 * Runs the server on a local port and checks that a phone which is told of changes over its
 * WebSocket shows the same room as one that asks for the whole status. `listen` reads a status
 * once and merges into it what it hears; `expectUpToDate` waits for `settled` and compares that
 * copy with a fresh read. The tests act through players and a storyteller, then look at the
 * notices heard, at the versions, or at what a further read answers. They share one server, which
 * runs from before the first test until after the last.
 */
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { WebSocket } from 'ws'
import { game } from '../../protocol/endpoints/game'
import { gameB } from '../../protocol/endpoints/gameB'
import { gameH } from '../../protocol/endpoints/gameH'
import type { RoomChanges, SocketEnvelope } from '../../protocol/socket'
import type { StorytellerStatus } from '../../protocol/status'
import { withChanges } from '../../app/rooms/session/changes'
import { my_game } from '../../protocol/endpoints/my_game'
import { deal, Player, server, sitDown } from '../../tests/unit/table'

let address: string
// Port 0 lets the system pick a free port, so the address can be put together once `listen` has
// resolved and not before.
beforeAll(async () => {
  await server.listen({ port: 0, host: '127.0.0.1' })
  address = `ws://127.0.0.1:${(server.server.address() as AddressInfo).port}/wss/default.io`
})
afterAll(() => server.close())

/** A phone that reads the status once, and then only listens. */
async function listen(player: Player) {
  const socket = new WebSocket(address, { headers: { cookie: player.cookie } })
  await new Promise((open) => socket.once('open', open))
  const heard: RoomChanges[] = []
  // This read makes the room follow the viewer. Before it there is no version from which changes
  // could be counted, and the room tells this phone nothing.
  let status = await player.look()
  socket.on('message', (data) => {
    const notice = JSON.parse(String(data)) as SocketEnvelope
    if (notice.event !== 'room') return
    const changes = notice.content as RoomChanges
    heard.push(changes)
    // Changes fit the version that they begin at and no other. The notice to somebody who was put
    // out has no `from`, so it lands in `heard` and leaves the status as it was.
    if (changes.from === status.version) status = withChanges(status, changes)
  })
  // `status` is handed out as a function because each merge replaces the variable: a plain value
  // would stay at the first read.
  return { player, heard, socket, status: () => status }
}
type Phone = Awaited<ReturnType<typeof listen>>

/**
 * Longer than the 100 ms for which a room rests between two tellings, so that a change held back
 * by that rest has gone out too.
 */
const settled = () => new Promise((done) => setTimeout(done, 250))
/** Lines and the clock are told in other ways. */
const compared = ({ msgList: _lines, version: _version, game: { serverTime: _time, ...rest }, ...status }: StorytellerStatus) => ({
  ...status,
  game: rest,
})

async function expectUpToDate(phones: Phone[]) {
  await settled()
  for (const { player, status } of phones) expect(compared(status())).toEqual(compared(await player.look()))
}

it('a phone that only listens knows as much as one that asks, through a whole story, and nothing more', async () => {
  const table = await sitDown(6)
  const { teller, players, watcher } = table
  await deal(table, [13, 14, 15, 9, 3, 1])
  const [host, seer, demon, guest] = (await Promise.all([teller, players[0]!, players[5]!, watcher].map(listen))) as [
    Phone,
    Phone,
    Phone,
    Phone,
  ]
  const all = [host, seer, demon, guest]

  await teller.ask(game.dravelSetDie, { ySeqId: 1, type: 1 })
  await settled()
  // This act changes the storyteller's view alone. The others get no notice at all, not even an
  // empty one, since a message would already give away that something had happened.
  expect([host.heard.length, seer.heard.length, guest.heard.length]).toEqual([1, 0, 0])
  await teller.ask(gameB.dravel_status_switch)
  await players[2]!.act('dravelvote', { vote: 1, ySeqId: 5 })
  await expectUpToDate(all)
  await teller.ask(gameB.dravel_status_switch)
  await players[0]!.ask(gameB.dravel_realnomination, { ySeqId: 5 })
  await players[0]!.ask(game.sendProcess, { content: '我怀疑6号' })
  await expectUpToDate(all)
  // The feed part is left out of a notice when there is no new gift or comment. A spoken line
  // comes as a change of `msgList` instead, as the next check shows.
  expect(guest.heard.every(({ feed }) => feed === undefined)).toBe(true)
  expect(guest.heard.at(-1)!.changes).toContainEqual([
    'msgList',
    expect.objectContaining({ msg: expect.arrayContaining([expect.objectContaining({ content: '我怀疑6号' })]) }),
  ])

  // Kept from before the end, because the room then moves on to a round with another gId. The
  // phones still follow the old game and learn of the new one through `nextGId`.
  const { gId } = table.room.round
  await teller.ask(game.dravelOver, { type: 2 })
  await settled()
  expect(all.map(({ status }) => status().nextGId)).toEqual(Array(4).fill(table.room.round.gId))
  expect(table.room.round.gId).not.toBe(gId)
  for (const { socket } of all) socket.close()
})

it('who is up to date over its socket hears "ping", who missed something reads all of it, and who is put out is told to ask', async () => {
  const { gId, room, teller, players } = await sitDown(5)
  const phone = await listen(players[0]!)
  const ask = (version: number) => players[0]!.read(my_game.gameDvn, { version })
  const { version } = phone.status()
  await teller.ask(game.sendProcess, { content: '大家好' })
  // The version is still the one that the follower holds and the socket is open, so the read sends
  // the new line over the socket and answers "ping". Once that is told, the same old version gets
  // the whole status, as checked below.
  expect(await ask(version)).toBe('ping')
  await settled()
  expect(await ask(version)).toMatchObject({ version: phone.status().version })
  expect(await ask(phone.status().version)).toBe('ping')
  await teller.ask(game.dravelOver, { type: 3 })
  await teller.act('kickout', { gId: room.round.gId, yUId: players[0]!.account.korvaneId })
  await settled()
  // The follower keeps the gId under which the phone was reading, and the notice names that one.
  // It carries no changes, as there is no view left to compare.
  expect(phone.heard.at(-1)).toEqual({ gId })
  phone.socket.close()
})

it('who reads the status just before their connection stands hears of everything after it', async () => {
  const { teller, players } = await sitDown(5)
  const [player] = players as [Player]
  await player.look()
  await teller.ask(game.sendProcess, { content: '大家好' })
  await teller.ask(game.sendProcess, { content: '快坐好' })
  const { version } = await player.look()
  // Any telling still due runs out while no socket is open. It must not raise the follower's
  // version, or the read below would answer with a status instead of "ping".
  await settled()
  const socket = new WebSocket(address, { headers: { cookie: player.cookie } })
  await new Promise((open) => socket.once('open', open))
  expect(await player.read(my_game.gameDvn, { version })).toBe('ping')
  // The listener has to stand before the line is sent, or the notice could pass unheard. Other
  // events are let by until one names "room".
  const told = new Promise((hear) => socket.on('message', (data) => String(data).includes('"room"') && hear(String(data))))
  await teller.ask(game.sendProcess, { content: '开始啦' })
  expect(await told).toContain('开始啦')
  socket.close()
})

it('a reply names the version that shows what was done, and the phone is being told of it by then', async () => {
  const { gId, players } = await sitDown(5)
  const line = { gId, localMId: 0, requestId: '' }
  const phone = await listen(players[0]!)
  const { changed } = await players[0]!.call(game.sendProcess, { ...line, content: '大家好' })
  await settled()
  // One notice and not two: the answer to the request has already told the speaker, so the round
  // through all followers passes over them.
  expect(phone.heard.map(({ version }) => version)).toEqual([changed!.room])
  expect(await players[0]!.call(game.sendProcess, { ...line, content: '' })).not.toHaveProperty('changed')
  phone.socket.close()
})

it('whoever comes in by a quick match sits, and sees with the answer what their own phone would ask for, and nothing more', async () => {
  const table = { gId: 0 }
  for (const player of [new Player(table), new Player(table)]) {
    const { zroom, changed } = await player.call(game.quickGame, { actionType: 'fastDravel', source: 1, gameType: 1 })
    table.gId = zroom!.gId
    const seen = changed!.entered as StorytellerStatus
    expect(seen.user.isSelf).toBe(1)
    // No socket is open here, so the room is looked at again before the answer. Anything missing
    // from `entered` would count as a change, raise the version and bring a whole status.
    expect(await player.read(my_game.gameDvn, { version: seen.version })).toBe('ping')
    expect(compared(seen)).toEqual(compared(await player.look()))
  }
})

it('whoever looks on while their room turns to another game sees the seats of the new table', async () => {
  const table = { gId: 0 }
  const host = new Player(table)
  const { zroom } = await host.call(game.quickGame, { actionType: 'create', source: 1, gameType: 1, zType: 3 })
  table.gId = zroom!.gId
  const seats = async () => (await host.look()).userList.user.length
  const before = await seats()
  await host.ask(gameH.changeroomztype, { zId: zroom!.zId, ztype: 0 })
  // The same host reads both times: 4 seats at the table of kind 3, then 10 after the switch to
  // kind 0.
  expect([before, await seats()]).toEqual([4, 10])
})

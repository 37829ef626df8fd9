/*
 * Tests voice channels from end to end: real sockets against a running server, with rooms changed
 * directly through the room functions. Each player collects what they hear, and sees() turns the
 * last list of people into a map from id to whether they speak. The game '2_1' and the rooms are
 * shared by all tests, so they are put back after each one.
 */
import type { AddressInfo } from 'node:net'
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { user } from '../../protocol/endpoints/user'
import type { FromPhone, FromVoiceService, VoiceSignal } from '../../protocol/voice'
import { createAccount } from '../accounts/account'
import { endSession } from '../accounts/sessions'
import { games } from '../games'
import type { Game, GameState } from '../games/game'
import { createServer } from '../http/server'
import '../operations'
import { act } from '../rooms/actions'
import { join, leave, watch } from '../rooms/coming'
import { create } from '../rooms/finding'
import { changed, type Room, rooms } from '../rooms/room'
import { Visitor } from '../../tests/unit/visitor'

const server = await createServer({ live: false })
let address: string
beforeAll(async () => {
  // Port 0 lets the system choose a free port, which is why the address is known only after
  // listening.
  await server.listen({ port: 0, host: '127.0.0.1' })
  address = `ws://127.0.0.1:${(server.server.address() as AddressInfo).port}/wss/voice`
})
afterAll(() => server.close())
const storyteller = games['2_1']
// Some tests fake the clock or swap the game's voice rules, and either would leak into the next
// test.
afterEach(() => {
  vi.useRealTimers()
  rooms.clear()
  games['2_1'] = storyteller
})

/** A player and their end of the voice connection. */
async function newPlayer(account = createAccount({ registered: 1 }), visitor = new Visitor(server).signIn(account.uId)) {
  const socket = new WebSocket(address, { headers: { cookie: visitor.cookie } })
  await new Promise((open) => socket.once('open', open))

  const heard: FromVoiceService[] = []
  socket.on('message', (data) => heard.push(JSON.parse(String(data)) as FromVoiceService))
  const say = (message: FromPhone) => socket.send(JSON.stringify(message))
  const name = `stay of ${account.korvaneId}`
  // The uid can be somebody else's, to try whether the service refuses a token asked for in
  // another name.
  const tokenFor = async (channel: number | string, uid = account.korvaneId) =>
    (await visitor.call(user.getAgoraToken, { uid, channelName: channel })).accessToken

  return {
    account,
    id: account.korvaneId,
    name,
    tokenFor,
    /** The same player in another window of the same browser. */
    anotherWindow: () => newPlayer(account, visitor),
    /** The first thing that is heard after this was said. */
    async ask(message: FromPhone) {
      // The answer can't arrive before this function has run on, so listening after sending misses
      // nothing.
      say(message)
      return new Promise<FromVoiceService>((hear) => socket.once('message', (data) => hear(JSON.parse(String(data)))))
    },
    async enter(channel: number | string, token?: string) {
      return this.ask({ event: 'join', token: token ?? (await tokenFor(channel)) ?? '', stay: name })
    },
    /** Who is in the channel, as this player last heard; nobody after a refusal. The heartbeat makes sure that all was heard. */
    async sees() {
      // Only what comes after this point counts, or the echo of an earlier heartbeat would end the
      // wait too soon.
      const before = heard.length
      say({ event: 'heartbeat' })
      await vi.waitFor(() => expect(heard.slice(before)).toContainEqual({ event: 'heartbeat' }))
      const last = heard.findLast(({ event }) => event === 'people' || event === 'refused')
      return last?.event === 'people' ? Object.fromEntries(last.people.map(({ id, speaks }) => [id, speaks])) : {}
    },
    signals: () => heard.filter(({ event }) => event === 'signal'),
    told: (event: FromVoiceService['event']) => heard.filter((message) => message.event === event).length,
    say,
  }
}
type Player = Awaited<ReturnType<typeof newPlayer>>

/** A room with a speaker on each seat, all of them in its channel. */
async function roomWith(...people: Player[]): Promise<Room> {
  // The first player creates the room and the others join it; a seat must come before the voice,
  // since tokens go only to those in the room.
  const [host, ...guests] = people
  const room = create(host!.account, '2_1')
  for (const { account } of guests) join(room, account)
  for (const player of people) await player.enter(room.zId)
  return room
}

it('opens a channel once, to the person who was let in, for a minute', async () => {
  const [ann, bob, stranger] = await Promise.all([newPlayer(), newPlayer(), newPlayer()])
  const { zId } = await roomWith(ann, bob)
  // Four refusals: somebody outside the room, another room's channel, a private room that Ann
  // isn't in, and a token asked for in Bob's name.
  expect([
    await stranger.tokenFor(zId),
    await ann.tokenFor(zId + 1),
    await ann.tokenFor(`${zId}-1`),
    await ann.tokenFor(zId, bob.id),
  ]).toEqual([undefined, undefined, undefined, undefined])

  const token = (await ann.tokenFor(zId))!
  // Tokens are looked up by account, so the stranger's try doesn't use up Ann's. Her own first try
  // does, and her second is refused.
  expect(await stranger.enter(zId, token)).toEqual({ event: 'refused' })
  expect(await ann.enter(zId, token)).toMatchObject({ event: 'people' })
  expect(await ann.enter(zId, token)).toEqual({ event: 'refused' })

  // The second token overwrites the first, which no longer matches. That failed try leaves the
  // second in place, so the next refusal comes from its age alone.
  const replaced = await ann.tokenFor(zId)
  const old = (await ann.tokenFor(zId))!
  expect(await ann.enter(zId, replaced)).toEqual({ event: 'refused' })
  // Only Date is faked, so sockets and timers go on working. The clock stands 1 ms past the 60,000
  // that a token lives.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_001 })
  expect(await ann.enter(zId, old)).toEqual({ event: 'refused' })
})

it('follows the room: who watches is not heard, who sits down is, who goes is out', async () => {
  const [ann, bob, cat] = await Promise.all([newPlayer(), newPlayer(), newPlayer()])
  const room = await roomWith(ann, bob)
  watch(room, cat.account)
  await cat.enter(room.zId)
  expect(await bob.sees()).toEqual({ [ann.id]: true, [bob.id]: true, [cat.id]: false })
  // Cat sends nothing here: the change in the room alone turns her from listener to speaker, and
  // Bob is told.
  act(room, cat.account.uId, 'spectatesit', { seqId: '4' })
  expect(await bob.sees()).toEqual({ [ann.id]: true, [bob.id]: true, [cat.id]: true })

  act(room, ann.account.uId, 'kickout', { yUId: String(bob.id) })
  // Bob's last news is a refusal, which sees() shows as nobody.
  expect(await bob.sees()).toEqual({})
  expect(await ann.sees()).toEqual({ [ann.id]: true, [cat.id]: true })
  leave(room, cat.account.uId)
  leave(room, ann.account.uId)
  expect([await cat.sees(), await ann.sees()]).toEqual([{}, {}])
})

it('keeps private rooms apart, and silences whom the game silences', async () => {
  const [ann, bob, cat] = await Promise.all([newPlayer(), newPlayer(), newPlayer()])
  const room = await roomWith(ann, bob, cat)
  // Seat 1 stays at the table (place 0), all others belong in private room 3, and seat 0 may not
  // speak.
  const whispering: Partial<Game> = { voice: (_state: GameState, seat: number) => ({ place: seat === 1 ? 0 : 3, speaks: seat !== 0 }) }
  games['2_1'] = whispering as Game
  room.round.state = { ...room.round.state, status: 7000 }
  changed(room)
  // Ann leads from seat 15, Bob sits on 0, Cat on 1.
  expect([await ann.sees(), await bob.sees(), await cat.sees()]).toEqual([{}, {}, { [cat.id]: true }])
  for (const player of [ann, bob]) await player.enter(`${room.zId}-3`)
  // Ann speaks, so she sees Bob though he only listens.
  expect(await ann.sees()).toEqual({ [ann.id]: true, [bob.id]: false })
  expect(await cat.tokenFor(`${room.zId}-3`)).toBeUndefined()
})

it('tells nobody who lies awake at night', async () => {
  const [ann, bob, cat] = await Promise.all([newPlayer(), newPlayer(), newPlayer()])
  const room = await roomWith(ann, bob, cat)
  // Cat on seat 1 is alone in private room 1 and speaks; everybody else stays at the table in
  // silence.
  const night: Partial<Game> = { voice: (_state: GameState, seat: number) => ({ place: Number(seat === 1), speaks: seat === 1 }) }
  games['2_1'] = night as Game
  room.round.state = { ...room.round.state, status: 7000 }
  changed(room)
  await cat.enter(`${room.zId}-1`)
  // Ann and Bob are listeners now, and a listener is told only of speakers and of themselves.
  // Neither can see from the list whether the other is still there.
  expect([await ann.sees(), await bob.sees(), await cat.sees()]).toEqual([{ [ann.id]: false }, { [bob.id]: false }, { [cat.id]: true }])
})

it('tells the old window when a player comes with another, but not whoever comes back to the same stay', async () => {
  const [ann, bob] = await Promise.all([newPlayer(), newPlayer()])
  const { zId } = await roomWith(ann, bob)
  // The same stay name replaces the old place without a word to it, so only the join from the
  // other window below adds to the count of 'elsewhere'.
  expect(await ann.enter(zId)).toMatchObject({ event: 'people' })
  const window = await ann.anotherWindow()
  expect(await window.ask({ event: 'join', token: (await ann.tokenFor(zId))!, stay: 'another' })).toMatchObject({ event: 'people' })
  // Waits for the heartbeat, so that the message to the old window has arrived before it is
  // counted.
  await ann.sees()
  expect([ann.told('elsewhere'), window.told('elsewhere'), await bob.sees()]).toEqual([1, 0, { [ann.id]: true, [bob.id]: true }])
})

it('passes signals on within a channel alone', async () => {
  const [ann, bob, dan] = await Promise.all([newPlayer(), newPlayer(), newPlayer()])
  await roomWith(ann, bob)
  await roomWith(dan)
  const signal: VoiceSignal = { description: { type: 'offer', sdp: 'v=0' } }
  // Dan is in another room: pass looks for the receiver only in the sender's channel and drops the
  // signal without an answer.
  for (const { name } of [bob, dan]) ann.say({ event: 'signal', to: name, signal })
  dan.say({ event: 'signal', to: ann.name, signal })
  // The order matters: once Ann's heartbeat is back, her signals have been handled, and Bob's own
  // heartbeat then comes after the signal to him.
  for (const player of [ann, bob, dan]) await player.sees()
  expect([ann.signals(), bob.signals(), dan.signals()]).toEqual([[], [{ event: 'signal', from: ann.name, signal }], []])
})

it('puts out whoever was signed out, though they say nothing and keep their connection', async () => {
  const [ann, bob] = await Promise.all([newPlayer(), newPlayer()])
  await roomWith(ann, bob)
  expect(Object.keys(await ann.sees())).toHaveLength(2)
  // Bob's socket stays open on his side and he says nothing more, so the end of his session is all
  // that can take him off Ann's list.
  endSession(bob.account.uId)
  expect(await ann.sees()).toEqual({ [ann.id]: true })
})

/*
 * Drives the lasting connections over a real network port, with `phone` as the far end. The tests
 * speak through `tell` and `say` on the service's side and compare what the phone heard. A
 * heartbeat doubles as a marker: once it is answered, whatever was sent earlier on that connection
 * has arrived. The later tests cover how connections end: by a second sign-in, without a session,
 * at unknown addresses and under too much traffic.
 */
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { createAccount } from './accounts/account'
import { endSession, startSession } from './accounts/sessions'
import { createServer } from './http/server'
import { hears, say, tell } from './socket'

const server = await createServer({ live: false })
let address: string

beforeAll(async () => {
  // Port 0 lets the system choose a free one, which is read back for the address.
  await server.listen({ port: 0, host: '127.0.0.1' })
  address = `ws://127.0.0.1:${(server.server.address() as AddressInfo).port}/wss/default.io`
})
afterAll(() => server.close())

/** A phone's end of the connection: what it heard, and whether the connection still stands. */
async function phone(token: string, uId = '') {
  // The session travels in the cookie and the player in the address. An empty `uId` claims nobody,
  // and the session alone decides.
  const socket = new WebSocket(`${address}?uId=${uId}&appSource=2`, { headers: { cookie: `session=${token}` } })
  const heard: string[] = []
  const events = new EventTarget()
  socket.on('message', (data) => {
    const { event } = JSON.parse(String(data)) as { event: string }
    // What is new to somebody who arrives is another matter.
    if (event !== 'redDotEvent') heard.push(event)
    // Sent on after the event was noted, so whoever waits for a heartbeat finds it in `heard`
    // already.
    events.dispatchEvent(new Event(event))
  })
  // Listens before the connection opens, so that an end right after the opening isn't missed.
  const closed = new Promise<void>((done) => socket.once('close', () => done()))
  await new Promise((open) => socket.once('open', open))
  const beat = async () => {
    socket.send('{"type":"heart","event":"heartbeat","content":"ping"}')
    await new Promise((next) => events.addEventListener('heartbeat', next, { once: true }))
  }
  return { socket, heard, closed, beat }
}

it('answers heartbeats and passes notices on to that player alone', async () => {
  const { uId } = createAccount({})
  const mine = await phone(startSession(uId), uId)
  const other = createAccount({})
  const theirs = await phone(startSession(other.uId))
  // Neither text is a heartbeat, and neither may end the connection, which still has to answer the
  // beat below.
  mine.socket.send('not JSON')
  mine.socket.send('null')
  await Promise.all([mine.beat(), theirs.beat()])

  expect(tell(uId, 'Warning', [{ title: '提醒', content: '请文明发言' }])).toBe(true)
  // Another round for both: it shows that the notice has come to the one and that nothing has come
  // to the other.
  await Promise.all([mine.beat(), theirs.beat()])
  expect(mine.heard).toEqual(['heartbeat', 'Warning', 'heartbeat'])
  expect(theirs.heard).toEqual(['heartbeat', 'heartbeat'])
  mine.socket.close()
  await mine.closed
  // Gives the service a round trip in which to notice that the first phone is gone.
  await theirs.beat()
  expect(tell(uId, 'Warning', [])).toBe(false)
})

it('brings the answer to the next beat along with news, and only to a phone that has beaten lately', async () => {
  const { uId } = createAccount({})
  const { heard, beat } = await phone(startSession(uId))
  // Arriving counts as a beat, so this news is fresh and brings a heartbeat that the phone never
  // asked for.
  say(uId, 'room', '{}')
  await vi.waitFor(() => expect(heard).toEqual(['room', 'heartbeat']))
  // Nine seconds are more than the six for which a beat stays fresh, so the news now comes alone
  // and the heartbeat after it answers `beat`. Only the date is changed, for the connection needs
  // its timers.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 9000 })
  say(uId, 'room', '{}')
  await beat()
  vi.useRealTimers()
  expect(heard.slice(2)).toEqual(['room', 'heartbeat'])
})

it('says texts of any length', async () => {
  const { uId } = createAccount({})
  const { socket } = await phone(startSession(uId))
  const heard: string[] = []
  socket.on('message', (data) => heard.push((JSON.parse(String(data)) as { content: string }).content))
  // The frames of a WebSocket write their length in three ways: up to 125 bytes, up to 65,535, and
  // beyond. This character takes three bytes, so 65,000 of them already need the longest form,
  // though their number alone would not.
  const texts = [0, 40, 100, 65_000, 70_000].map((length) => '夜'.repeat(length))
  for (const text of texts) say(uId, 'room', JSON.stringify(text))
  // Heartbeats are left out, since news to a phone that has just arrived bring them along.
  await vi.waitFor(() => expect(heard.filter((text) => text !== 'pong')).toEqual(texts))
})

it('signs the first phone out, once, when a second one signs in', async () => {
  const { uId } = createAccount({})
  const first = await phone(startSession(uId), uId)
  await first.beat()
  const second = await phone(startSession(uId), uId)
  await first.closed
  await second.beat()
  // The first phone hears of its end only once, and the second nothing of it.
  expect(first.heard).toEqual(['heartbeat', 'loginout'])
  expect(second.heard).toEqual(['heartbeat'])
})

it('keeps nobody who is not signed in', async () => {
  const { uId } = createAccount({})
  const token = startSession(uId)
  // No session, one that doesn't exist, and a real one that claims another player. The last
  // refusal leaves the session intact, so its token serves again below.
  for (const stranger of [await phone(''), await phone('made up'), await phone(token, 'somebody else')]) {
    await stranger.closed
    expect(stranger.heard).toEqual(['loginout'])
  }
  // Not even a phone that says nothing, and never answers that it has heard of the end.
  const leaving = await phone(token, uId)
  await leaving.beat()
  // A paused phone can't take part in closing the connection. The service has to forget it when
  // the session ends, not when the connection does.
  leaving.socket.pause()
  endSession(uId)
  expect([hears(uId), tell(uId, 'Warning', [])]).toEqual([false, false])
  leaving.socket.resume()
  await leaving.closed
  // No `loginout` here: that is told only to a phone whose session was replaced.
  expect(leaving.heard).toEqual(['heartbeat'])
})

it('ends connections to addresses that are not there, whatever they look like', async () => {
  for (const path of ['/', '//', '/%', '/wss/other?uId=1']) {
    for (const protocol of ['any', 'vite-hmr']) {
      const stray = new WebSocket(address.replace('/wss/default.io', path), protocol)
      // Each attempt has to end in an error; one left hanging would run the test into its time
      // limit.
      await new Promise((ended) => stray.once('error', ended))
    }
  }
})

/**
 * Settles only when the connection fails. If it were accepted, the test would wait until its time
 * is up.
 */
const isRefused = (token: string) =>
  new Promise((refused) => new WebSocket(address, { headers: { cookie: `session=${token}` } }).once('error', refused))

it('ends a connection that says far too much or far too often, and gives no session more connections than it has windows', async () => {
  const loud = await phone(startSession(createAccount({}).uId))
  // 70 times 16,000 makes 1,120,000 characters in few messages, so it is the amount that counts
  // here.
  for (let n = 0; n < 70; n++) loud.socket.send('x'.repeat(16_000))
  await loud.closed
  const flooding = startSession(createAccount({}).uId)
  const hasty = await phone(flooding)
  // These are only 10,000 characters altogether, so here it is the number of messages.
  for (let n = 0; n < 5000; n++) hasty.socket.send('{}')
  await hasty.closed
  // It can't go on by coming anew.
  await isRefused(flooding)
  const answering = await phone(startSession(createAccount({}).uId))
  // Pongs are no messages and never reach the code that reads heartbeats, yet they have to count
  // as well.
  for (let n = 0; n < 5000; n++) answering.socket.pong()
  await answering.closed

  const token = startSession(createAccount({}).uId)
  // Thirty connections of one session are accepted and stay open; the next one is refused.
  for (let n = 0; n < 30; n++) await phone(token)
  await isRefused(token)
})

it('ends a connection that reads nothing of what it is told', async () => {
  const { uId } = createAccount({})
  const { socket } = await phone(startSession(uId))
  // From here on the phone takes nothing in, so what is said piles up on the side of the service.
  socket.pause()
  // More than the system itself holds for a connection.
  for (let n = 0; n < 40; n++) say(uId, 'room', `"${'x'.repeat(1_000_000)}"`)
  // Forty megabytes take a while, so this waits up to ten seconds.
  await vi.waitFor(() => expect(hears(uId)).toBe(false), 10_000)
})

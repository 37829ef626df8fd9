/*
 * Drives the lasting socket against a fake WebSocket under fake timers, so that beats and retries
 * fall on exact milliseconds. Each test starts with a fresh socket already connecting, plays the
 * service through `last()`, the newest connection, and counts `FakeSocket.all` to see whether
 * another was opened.
 */
import '../../tests/unit/browser'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { AGAIN, BEAT, createLastingSocket } from './lastingSocket'

/** The service's end of each connection that was opened. */
class FakeSocket extends EventTarget {
  /**
   * The stub replaces the whole global, and the socket compares `readyState` with
   * `WebSocket.OPEN`.
   */
  static readonly OPEN = 1
  static all: FakeSocket[] = []
  readyState = 0
  sent: string[] = []
  constructor(readonly url: string) {
    super()
    FakeSocket.all.push(this)
  }
  send = (text: string) => this.sent.push(text)
  /**
   * Tells of the end at once. `drop` aborts its listeners before calling this, so only a close
   * from the service's side reaches `lose`.
   */
  close() {
    this.readyState = 3
    this.dispatchEvent(new Event('close'))
  }
  accept() {
    this.readyState = 1
    this.dispatchEvent(new Event('open'))
  }
  hear = (data: string) => this.dispatchEvent(new MessageEvent('message', { data }))
  say = (event: string) => this.hear(JSON.stringify({ event }))
}

let uid: string | undefined
const ends = {
  // Asked anew at each connect, so clearing `uid` takes effect at the next try.
  address: () => uid && `ws:${uid}`,
  heartbeat: () => 'beat',
  onOpen: vi.fn(),
  onStanding: vi.fn(),
  onNotice: vi.fn(),
  onNobody: vi.fn(),
  onRefused: vi.fn(),
}
let socket: ReturnType<typeof createLastingSocket>
const last = () => FakeSocket.all.at(-1)!

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('WebSocket', FakeSocket)
  vi.clearAllMocks()
  FakeSocket.all = []
  uid = 'me'
  socket = createLastingSocket(ends)
  socket.open()
})
afterEach(() => socket.close())

it('beats while it is answered', () => {
  last().accept()
  for (let beats = 1; beats <= 3; beats++) {
    vi.advanceTimersByTime(BEAT)
    expect(last().sent).toHaveLength(beats)
    last().say('heartbeat')
  }
  expect(FakeSocket.all).toHaveLength(1)
})

it('takes no other notice for an answer, and no broken one for a notice', () => {
  last().accept()
  vi.advanceTimersByTime(BEAT)
  last().say('Warning')
  last().hear('no JSON')
  last().hear('null')
  expect(ends.onNotice).toHaveBeenCalledExactlyOnceWith({ event: 'Warning' })
  // The beat at 6000 stays unanswered: the connection is lost at 12000 and the next opens at
  // 14000.
  vi.advanceTimersByTime(BEAT + AGAIN)
  expect(FakeSocket.all).toHaveLength(2)
})

// A connection that never opened has no close listener yet, so its limit of 6000 must run out
// before the pause of 2000 begins.
it.each([
  ['a connection that stood', true, AGAIN],
  ['a service that refuses', false, BEAT + AGAIN],
])('tries again after losing %s', (_name, stood, pause) => {
  if (stood) last().accept()
  last().close()
  vi.advanceTimersByTime(pause - 1)
  expect(FakeSocket.all).toHaveLength(1)
  vi.advanceTimersByTime(1)
  expect(FakeSocket.all).toHaveLength(2)
  expect(ends.onStanding).toHaveBeenLastCalledWith(false)
  last().accept()
  expect(ends.onStanding).toHaveBeenLastCalledWith(true)
  expect(ends.onOpen).toHaveBeenCalledTimes(stood ? 2 : 1)
})

it('does not wait when the network or the player comes back', () => {
  last().accept()
  socket.check()
  expect(last().sent).toEqual(['beat'])
  last().close()
  socket.check()
  expect(FakeSocket.all).toHaveLength(2)
  // `check` replaced the pending retry with the new connection's own time limit, so no third one
  // follows.
  vi.advanceTimersByTime(AGAIN)
  expect(FakeSocket.all).toHaveLength(2)
})

it('rests once it is closed', () => {
  last().accept()
  socket.close()
  socket.check()
  vi.advanceTimersByTime(60_000)
  expect(FakeSocket.all).toHaveLength(1)
  expect(vi.getTimerCount()).toBe(0)
})

it('ends when nobody is signed in any more', () => {
  last().accept()
  uid = undefined
  last().close()
  vi.advanceTimersByTime(AGAIN)
  expect(ends.onNobody).toHaveBeenCalledOnce()
  expect(vi.getTimerCount()).toBe(0)
})

it('gives up where the browser allows no connection, and says so once', () => {
  last().accept()
  // `new WebSocket` now throws; `connect` catches that and clears the timer, so nothing tries
  // again.
  vi.stubGlobal('WebSocket', undefined)
  last().close()
  vi.advanceTimersByTime(60_000)
  expect(ends.onRefused).toHaveBeenCalledOnce()
})

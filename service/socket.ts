import type { Duplex } from 'node:stream'
import type { WebSocket } from 'ws'
import type { AccountId } from '../protocol/records'
import type { SocketEvent, SocketEvents } from '../protocol/socket'
import type { Account } from './accounts/account'
import { askerOf, onSessionEnd } from './accounts/sessions'
import { frameOf } from './frames'
import { inTurns } from './inTurns'
import { readFields } from './json'
import type { Connect } from './connections'
import { attempt } from './trouble'

/** One lasting connection to each signed-in phone. The service speaks; the phone only shows that it is still there. */

/** Each with the line below it. */
type Sockets = Map<WebSocket, Duplex>
const sockets = new Map<AccountId, Sockets>()

/** How many people's phones are listening. */
export const listening = () => sockets.size

const speak = <Event extends SocketEvent>(socket: WebSocket, event: Event, content: SocketEvents[Event]) =>
  socket.send(JSON.stringify({ event, code: 200, content }))

/** Sends a notice to somebody's phone. Answers whether there was one to hear it. */
export function tell<Event extends SocketEvent>(uId: AccountId, event: Event, content: SocketEvents[Event]): boolean {
  const heard = sockets.get(uId)
  heard?.forEach((_line, socket) => speak(socket, event, content))
  return Boolean(heard)
}

/** Whether somebody's phone is listening. */
export const hears = (uId: AccountId) => sockets.has(uId)

/** When each phone last showed that it is there. */
const beats = new WeakMap<Sockets, number>()
/** For how many milliseconds somebody's phone has been silent. One without a connection has always been. */
export function silence(uId: AccountId, now = Date.now()) {
  const own = sockets.get(uId)
  return own ? now - (beats.get(own) ?? 0) : Infinity
}

/** What is said all day goes straight down the line, in one piece. */
function write(socket: WebSocket, line: Duplex, frame: Buffer) {
  if (socket.readyState === socket.OPEN) line.write(frame)
}

/** Every phone hears it when it has beaten, and beats again six seconds later. */
const PONG = frameOf(JSON.stringify({ event: 'heartbeat', code: 200, content: 'pong' }))
/** For so many milliseconds after a beat, news bring the next answer along: whoever was just told something need not show so soon that they are there. */
const FRESH = 6000

/** Most people in a room are told the same one after the other: it is written out once. */
let latest = { text: '', alone: PONG, withPong: PONG }
function framesOf(text: string) {
  if (text !== latest.text) {
    const alone = frameOf(text)
    latest = { text, alone, withPong: Buffer.concat([alone, PONG]) }
  }
  return latest
}

/** Sends a notice whose content was written out before. */
export function say(uId: AccountId, event: SocketEvent, content: string) {
  const heard = sockets.get(uId)
  if (!heard) return
  const { alone, withPong } = framesOf(`{"event":"${event}","code":200,"content":${content}}`)
  const frame = silence(uId) < FRESH ? withPong : alone
  heard.forEach((line, socket) => write(socket, line, frame))
}

const arrivals: ((account: Account) => void)[] = []
/** Tells when somebody's phone is there to listen: the moment for what waited. */
export const onArrival = (listener: (account: Account) => void) => void arrivals.push(listener)
/** After a restart all of them come at once. Whoever is in a game looks at their room first. */
const welcome = inTurns((account: Account) => {
  if (hears(account.uId)) for (const tellNew of arrivals) attempt('An arrival', () => tellNew(account))
}, 1)

/** The phone is no longer signed in: it is told so once, and the connection ends. */
function dismiss(socket: WebSocket, why: SocketEvents['loginout']) {
  if (socket.readyState !== socket.OPEN) return
  speak(socket, 'loginout', why)
  socket.close(1000)
}

export const listen: Connect = (socket, token, query, line) => {
  const account = askerOf(token)?.account
  const claimed = query.get('uId')
  if (!account || (claimed && claimed !== account.uId)) return void dismiss(socket, { lost: true })
  const { uId } = account

  const own = sockets.get(uId) ?? new Map()
  sockets.set(uId, own.set(socket, line))
  beats.set(own, Date.now())
  const leave = () => {
    own.delete(socket)
    if (!own.size && sockets.get(uId) === own) sockets.delete(uId)
  }
  const stay = onSessionEnd(uId, (replaced) => {
    leave()
    // Whoever was not replaced may be about to sign in anew, and else hears of it when they come back.
    if (replaced) dismiss(socket, {})
    else socket.close()
  })
  socket.on('close', () => {
    leave()
    stay()
  })
  welcome(account)
  return (text) => {
    if (readFields(text).event !== 'heartbeat') return
    beats.set(own, Date.now())
    write(socket, line, PONG)
  }
}

import type { WebSocket } from 'ws'
import type { AccountId } from '../protocol/records'
import type { SocketEvent, SocketEvents } from '../protocol/socket'
import type { Account } from './accounts/account'
import { askerOf, onSessionEnd } from './accounts/sessions'
import { readFields } from './json'
import type { Connect } from './connections'
import { attempt } from './trouble'

/** One lasting connection to each signed-in phone. The service speaks; the phone only shows that it is still there. */

const sockets = new Map<AccountId, Set<WebSocket>>()

/** How many people's phones are listening. */
export const listening = () => sockets.size

const speak = <Event extends SocketEvent>(socket: WebSocket, event: Event, content: SocketEvents[Event]) =>
  socket.send(JSON.stringify({ event, code: 200, content }))

/** Sends a notice to somebody's phone. Answers whether there was one to hear it. */
export function tell<Event extends SocketEvent>(uId: AccountId, event: Event, content: SocketEvents[Event]): boolean {
  const heard = sockets.get(uId)
  heard?.forEach((socket) => speak(socket, event, content))
  return Boolean(heard)
}

/** Whether somebody's phone is listening. */
export const hears = (uId: AccountId) => sockets.has(uId)

/** When each phone last showed that it is there. */
const beats = new WeakMap<Set<WebSocket>, number>()
/** For how many milliseconds somebody's phone has been silent. One without a connection has always been. */
export function silence(uId: AccountId, now = Date.now()) {
  const own = sockets.get(uId)
  return own ? now - (beats.get(own) ?? 0) : Infinity
}

/** A text as it travels. Most people in a room are told the same one after the other: it is encoded once. */
let latest = { text: '', data: Buffer.alloc(0) }
function encoded(text: string) {
  if (text !== latest.text) latest = { text, data: Buffer.from(text) }
  return latest.data
}

/** Sends a notice whose content was written out before. */
export function say(uId: AccountId, event: SocketEvent, content: string) {
  const text = `{"event":"${event}","code":200,"content":${content}}`
  sockets.get(uId)?.forEach((socket) => socket.send(encoded(text), { binary: false }))
}

const arrivals: ((account: Account) => void)[] = []
/** Tells when somebody's phone is there to listen: the moment for what waited. */
export const onArrival = (listener: (account: Account) => void) => void arrivals.push(listener)

/** The phone is no longer signed in: it is told so once, and the connection ends. */
function dismiss(socket: WebSocket, why: SocketEvents['loginout']) {
  if (socket.readyState !== socket.OPEN) return
  speak(socket, 'loginout', why)
  socket.close(1000)
}

/** Every phone hears it ten times a minute. */
const PONG = Buffer.from(JSON.stringify({ event: 'heartbeat', code: 200, content: 'pong' }))

export const listen: Connect = (socket, token, query) => {
  const account = askerOf(token)?.account
  const claimed = query.get('uId')
  if (!account || (claimed && claimed !== account.uId)) return void dismiss(socket, { lost: true })
  const { uId } = account

  const own = sockets.get(uId) ?? new Set()
  sockets.set(uId, own.add(socket))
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
  for (const welcome of arrivals) attempt('An arrival', () => welcome(account))
  return (text) => {
    if (readFields(text).event !== 'heartbeat') return
    beats.set(own, Date.now())
    socket.send(PONG, { binary: false })
  }
}

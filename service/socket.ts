import type { WebSocket } from 'ws'
import type { AccountId } from '../protocol/records'
import type { SocketEvent, SocketEvents } from '../protocol/socket'
import type { Account } from './accounts/account'
import { askerOf, onReplaced } from './accounts/sessions'
import { readFields } from './json'
import type { Connect } from './lines'
import { attempt } from './trouble'

/** One lasting line to each signed-in phone. The service speaks; the phone only shows that it is still there. */

const lines = new Map<AccountId, Set<WebSocket>>()

/** How many people's phones are listening. */
export const listening = () => lines.size

const speak = <Event extends SocketEvent>(line: WebSocket, event: Event, content: SocketEvents[Event]) =>
  line.send(JSON.stringify({ event, code: 200, content }))

/** Sends a notice to somebody's phone. Answers whether there was one to hear it. */
export function tell<Event extends SocketEvent>(uId: AccountId, event: Event, content: SocketEvents[Event]): boolean {
  const heard = lines.get(uId)
  heard?.forEach((line) => speak(line, event, content))
  return Boolean(heard)
}

/** Whether somebody's phone is listening. */
export const hears = (uId: AccountId) => lines.has(uId)

/** When each phone last showed that it is there. */
const beats = new WeakMap<Set<WebSocket>, number>()
/** In milliseconds since then; a phone without a line has never done so. */
export function silence(uId: AccountId, now = Date.now()) {
  const own = lines.get(uId)
  return own ? now - (beats.get(own) ?? 0) : Infinity
}

/** The same for what was written out before. */
export function say(uId: AccountId, event: SocketEvent, content: string) {
  const text = `{"event":"${event}","code":200,"content":${content}}`
  lines.get(uId)?.forEach((line) => line.send(text))
}

const arrivals: ((account: Account) => void)[] = []
/** Tells when somebody's phone is there to listen: the moment for what waited. */
export const onArrival = (listener: (account: Account) => void) => void arrivals.push(listener)

/** The phone is no longer signed in: it is told so once, and the line ends. */
function dismiss(line: WebSocket, why: SocketEvents['loginout']) {
  if (line.readyState !== line.OPEN) return
  speak(line, 'loginout', why)
  line.close(1000)
}

onReplaced((uId) => lines.get(uId)?.forEach((line) => dismiss(line, {})))

export const listen: Connect = (line, token, query) => {
  const account = askerOf(token)?.account
  const claimed = query.get('uId')
  if (!account || (claimed && claimed !== account.uId)) return void dismiss(line, { lost: true })
  const { uId } = account

  const own = lines.get(uId) ?? new Set()
  lines.set(uId, own.add(line))
  line.on('close', () => {
    own.delete(line)
    if (!own.size && lines.get(uId) === own) lines.delete(uId)
  })
  for (const welcome of arrivals) attempt('An arrival', () => welcome(account))
  return (text) => {
    if (readFields(text).event !== 'heartbeat') return
    beats.set(own, Date.now())
    // Whoever signed out or deleted the account is told at the next heartbeat.
    if (askerOf(token)?.account.uId === uId) speak(line, 'heartbeat', 'pong')
    else dismiss(line, { lost: true })
  }
}

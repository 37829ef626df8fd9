import type { FastifyInstance } from 'fastify'
import { type WebSocket, WebSocketServer } from 'ws'
import type { AccountId } from '../protocol/records'
import type { Heartbeat, SocketEvent, SocketEvents } from '../protocol/socket'
import type { Account } from './accounts/account'
import { askerOf, onReplaced, tokenOf } from './accounts/sessions'

/** One lasting line to each signed-in phone. The service speaks; the phone only shows that it is still there. */

const PATH = '/wss/default.io'
/** A line whose phone has not answered for one round is dead. */
const ROUND = 30_000

const lines = new Map<AccountId, Set<WebSocket>>()
const door = new WebSocketServer({ noServer: true, maxPayload: 4096 })

const say = <Event extends SocketEvent>(line: WebSocket, event: Event, content: SocketEvents[Event]) =>
  line.send(JSON.stringify({ event, code: 200, content }))

/** Sends a notice to somebody's phone. Answers whether there was one to hear it. */
export function tell<Event extends SocketEvent>(uId: AccountId, event: Event, content: SocketEvents[Event]): boolean {
  const heard = lines.get(uId)
  heard?.forEach((line) => say(line, event, content))
  return Boolean(heard)
}

const arrivals: ((account: Account) => void)[] = []
/** Tells when somebody's phone is there to listen: the moment for what waited. */
export const onArrival = (listener: (account: Account) => void) => void arrivals.push(listener)

/** The phone is no longer signed in: it is told so once, and the line ends. */
function dismiss(line: WebSocket) {
  if (line.readyState !== line.OPEN) return
  say(line, 'loginout', {})
  line.close(1000)
}

onReplaced((uId) => lines.get(uId)?.forEach(dismiss))

function isHeartbeat(text: string): boolean {
  try {
    return (JSON.parse(text) as Partial<Heartbeat> | null)?.event === 'heartbeat'
  } catch {
    return false
  }
}

function connect(line: WebSocket, token: string | undefined, claimed: string | null) {
  line.on('error', () => line.terminate())
  const account = askerOf(token)?.account
  if (!account || (claimed && claimed !== account.uId)) return dismiss(line)
  const { uId } = account

  const own = lines.get(uId) ?? new Set()
  lines.set(uId, own.add(line))
  line.on('close', () => {
    own.delete(line)
    if (!own.size && lines.get(uId) === own) lines.delete(uId)
  })
  line.on('message', (data) => {
    if (!isHeartbeat(String(data))) return
    // Whoever signed out or deleted the account is told at the next heartbeat.
    if (askerOf(token)?.account.uId === uId) say(line, 'heartbeat', 'pong')
    else dismiss(line)
  })
  for (const welcome of arrivals) welcome(account)
}

/** Ends lines whose phone vanished without a word. Browsers answer a ping by themselves, even while they sleep. */
function watch(line: WebSocket) {
  let alive = true
  line.on('pong', () => (alive = true))
  const rounds = setInterval(() => {
    if (!alive) return line.terminate()
    alive = false
    line.ping()
  }, ROUND)
  line.on('close', () => clearInterval(rounds))
}

export function mountSocket(server: FastifyInstance) {
  server.server.on('upgrade', (request, stream, head) => {
    const { pathname, searchParams } = new URL(request.url ?? '/', 'http://service')
    if (pathname !== PATH) return
    door.handleUpgrade(request, stream, head, (line) => {
      watch(line)
      connect(line, tokenOf(request.headers.cookie), searchParams.get('uId'))
    })
  })
  server.addHook('preClose', () => door.clients.forEach((line) => line.terminate()))
}

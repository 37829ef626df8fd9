import type { Duplex } from 'node:stream'
import type { FastifyInstance } from 'fastify'
import { type RawData, type WebSocket, WebSocketServer } from 'ws'
import { Limit } from './accounts/limits'
import { tokenOf } from './accounts/sessions'
import { isSocketFromApp } from './http/origins'
import { attempt, every } from './trouble'

/** A phone that has said nothing for a round is asked whether it is still there. Without an answer until the next one, its connection is dead. */
const ROUND = 15_000
/** Bytes. No phone says so much in half a minute, not even to call a room full of voices, or leaves so much unread of what it is told. */
const MOST = 1_000_000
/** By session, or a flood would begin anew with every connection. Hearing a word costs time however short it is. */
const said = new Limit(MOST, 30_000)
const EACH = 250
/** So does a phone that comes: it is told all that waits for it. Whoever has said too much can't go on by coming anew. */
const ARRIVAL = 10_000
/** How often it is looked at what phones leave unread: whoever reads nothing mostly says nothing either. */
const GLANCE = 2000
/** Enough for every window of a browser, and for those that broke a moment ago. */
const MOST_CONNECTIONS = 30

/**
 * Connections whose phone vanished without a word are ended. Browsers answer a ping by themselves, even while they sleep.
 * So are those of whoever floods the service with words, or its memory with answers that are never read.
 */
function watch(socket: WebSocket, session: string) {
  let silentRounds = 0
  const weigh = (data: RawData) => {
    silentRounds = 0
    if (!said.take(session, EACH + (data as Buffer).length)) socket.terminate()
  }
  socket.on('message', weigh)
  socket.on('ping', weigh)
  socket.on('pong', weigh)
  const rounds = setInterval(() => {
    if (silentRounds > 1) return socket.terminate()
    if (silentRounds) socket.ping()
    silentRounds++
  }, ROUND)
  socket.on('close', () => clearInterval(rounds))
  socket.on('error', () => socket.terminate())
}

/** An address as it came may be anything, so nothing here can fail on it. */
const parts = (url = '') => url.split(/\?(.*)/s) as [path: string, query?: string]

/** Begins to listen to a phone that has come with this session. What it hears is all that the phone says. `line` lies below the socket. */
export type Connect = (
  socket: WebSocket,
  session: string | undefined,
  query: URLSearchParams,
  line: Duplex,
) => ((text: string) => void) | undefined

/** Takes lasting connections of phones at these addresses. */
export function mountConnections(server: FastifyInstance, addresses: Map<string, Connect>, { live }: { live: boolean }) {
  const door = new WebSocketServer({ noServer: true, maxPayload: 16_384 })
  every(GLANCE, 'Connections', () => {
    for (const socket of door.clients) if (socket.bufferedAmount > MOST) socket.terminate()
  })
  /** How many connections stand for each session. */
  const standing = new Map<string, number>()
  const count = (session: string, more: 1 | -1) => {
    const now = (standing.get(session) ?? 0) + more
    if (now) standing.set(session, now)
    else standing.delete(session)
  }
  server.server.on('upgrade', (request, stream, head) => {
    const [path, query] = parts(request.url)
    const connect = addresses.get(path)
    const isReload = live && request.headers['sec-websocket-protocol']?.startsWith('vite')
    // Nobody else would ever end a connection to any other address, or hear that it broke.
    if (!connect) return void (isReload || stream.destroy())
    if (!isSocketFromApp(request.headers)) return void stream.destroy()
    const session = tokenOf(request.headers.cookie) ?? ''
    if (session && ((standing.get(session) ?? 0) >= MOST_CONNECTIONS || !said.take(session, ARRIVAL))) return void stream.destroy()
    door.handleUpgrade(request, stream, head, (socket) => {
      watch(socket, session)
      count(session, 1)
      socket.on('close', () => count(session, -1))
      attempt(path, () => {
        const hear = connect(socket, session, new URLSearchParams(query), stream)
        // What had arrived before a connection was ended is not heard any more.
        if (hear) socket.on('message', (data) => socket.readyState === socket.OPEN && attempt(path, () => hear(String(data))))
      })
    })
  })
  server.addHook('preClose', () => door.clients.forEach((socket) => socket.terminate()))
}

import type { FastifyInstance } from 'fastify'
import { type WebSocket, WebSocketServer } from 'ws'
import { tokenOf } from './accounts/sessions'

/** A line whose phone has not answered for one round is dead. */
const ROUND = 30_000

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
  line.on('error', () => line.terminate())
}

/** Takes lasting lines of phones at an address, and tells with which session they come. */
export function mountLines(server: FastifyInstance, path: string, connect: (line: WebSocket, session: string | undefined, query: URLSearchParams) => void) {
  const door = new WebSocketServer({ noServer: true, maxPayload: 16_384 })
  server.server.on('upgrade', (request, stream, head) => {
    const { pathname, searchParams } = new URL(request.url ?? '/', 'http://service')
    if (pathname !== path) return
    door.handleUpgrade(request, stream, head, (line) => {
      watch(line)
      connect(line, tokenOf(request.headers.cookie), searchParams)
    })
  })
  server.addHook('preClose', () => door.clients.forEach((line) => line.terminate()))
}

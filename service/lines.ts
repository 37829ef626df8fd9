import type { FastifyInstance } from 'fastify'
import { type WebSocket, WebSocketServer } from 'ws'
import { tokenOf } from './accounts/sessions'
import { attempt } from './trouble'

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

/** An address as it came may be anything, so nothing here can fail on it. */
const parts = (url = '') => url.split(/\?(.*)/s) as [path: string, query?: string]

/** Begins to listen to a phone that has come with this session. What it hears is all that the phone says. */
export type Connect = (line: WebSocket, session: string | undefined, query: URLSearchParams) => ((text: string) => void) | undefined

/** Takes lasting lines of phones at these addresses. */
export function mountLines(server: FastifyInstance, addresses: Map<string, Connect>, { live }: { live: boolean }) {
  const door = new WebSocketServer({ noServer: true, maxPayload: 16_384 })
  server.server.on('upgrade', (request, stream, head) => {
    const [path, query] = parts(request.url)
    const connect = addresses.get(path)
    const isReload = live && request.headers['sec-websocket-protocol']?.startsWith('vite')
    // Nobody else would ever end a line to any other address, or hear that it broke.
    if (!connect) return void (isReload || stream.destroy())
    door.handleUpgrade(request, stream, head, (line) => {
      watch(line)
      attempt(path, () => {
        const hear = connect(line, tokenOf(request.headers.cookie), new URLSearchParams(query))
        if (hear) line.on('message', (data) => attempt(path, () => hear(String(data))))
      })
    })
  })
  server.addHook('preClose', () => door.clients.forEach((line) => line.terminate()))
}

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

/** An address as it came may be anything, so nothing here can fail on it. */
const parts = (url = '') => url.split(/\?(.*)/s) as [path: string, query?: string]

const taken = new WeakMap<FastifyInstance, Set<string>>()

/** The addresses that a server takes lines at. Nobody else would ever end a line to any other; only live reload has its own. */
function pathsOf(server: FastifyInstance) {
  const known = taken.get(server)
  if (known) return known
  const paths = new Set<string>()
  taken.set(server, paths)
  server.server.on('upgrade', ({ url, headers }, stream) => {
    if (!paths.has(parts(url)[0]) && !headers['sec-websocket-protocol']?.startsWith('vite')) stream.destroy()
  })
  return paths
}

/** Takes lasting lines of phones at an address, and tells with which session they come. */
export function mountLines(server: FastifyInstance, path: string, connect: (line: WebSocket, session: string | undefined, query: URLSearchParams) => void) {
  const door = new WebSocketServer({ noServer: true, maxPayload: 16_384 })
  pathsOf(server).add(path)
  server.server.on('upgrade', (request, stream, head) => {
    const [asked, query] = parts(request.url)
    if (asked !== path) return
    door.handleUpgrade(request, stream, head, (line) => {
      watch(line)
      connect(line, tokenOf(request.headers.cookie), new URLSearchParams(query))
    })
  })
  server.addHook('preClose', () => door.clients.forEach((line) => line.terminate()))
}

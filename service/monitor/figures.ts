/*
 * Serves the state of the running service as plain text at `/metrics`, to whoever sends the
 * monitor key. Each request calls the `read` functions in `figures` afresh, while the delay comes
 * from a histogram that `nextMinute` empties once a minute.
 */
import { monitorEventLoopDelay } from 'node:perf_hooks'
import type { FastifyInstance } from 'fastify'
import { isKey } from '../http/keys'
import { rooms } from '../rooms/room'
import { settings } from '../settings'
import { listening } from '../socket'
import { MINUTE } from '../time'
import { every } from '../trouble'
import { counts } from './counts'

/** How late the service gets to its work: nearly every answer of the last minute waited less, in seconds. */
const clock = monitorEventLoopDelay({ resolution: 10 })
/**
 * The histogram counts nanoseconds and includes the 10 ms between its own ticks, so these are
 * taken off: 35,000,000 becomes 0.035, then 0.025 seconds. Readings under 10 ms count as 0.
 */
const delay = { lately: 0, now: () => Math.max(0, clock.percentile(99) / 1e9 - 0.01) }
/**
 * The value has to be saved before the reset. `delay_seconds` shows the larger of the saved and
 * the running one, so it doesn't drop right after a reset.
 */
function nextMinute() {
  delay.lately = delay.now()
  clock.reset()
}

const seatedPeople = () => [...rooms.values()].flatMap(({ round }) => round.people.filter(({ robot }) => !robot))

const figures: [name: string, kind: 'gauge' | 'counter', what: string, read: () => number][] = [
  ['people', 'gauge', 'Players whose app is open', listening],
  ['people_in_rooms', 'gauge', 'Players in a room', () => seatedPeople().length],
  ['rooms', 'gauge', 'Rooms that are open, those of robots too', () => rooms.size],
  ['purchases_total', 'counter', 'Purchases since the start', () => counts.purchases],
  ['refusals_total', 'counter', 'Requests that were refused since the start', () => counts.refusals],
  ['delay_seconds', 'gauge', 'How late the service got to its work in the last minute', () => Math.max(delay.lately, delay.now())],
]

/** The text that common monitors read. */
const text = () =>
  figures
    .map(([name, kind, what, read]) => `# HELP quelmora_${name} ${what}\n# TYPE quelmora_${name} ${kind}\nquelmora_${name} ${read()}\n`)
    .join('')

/**
 * The key is read once, at mounting. Without it there is no route, and the clock isn't even
 * started.
 */
export function mountFigures(server: FastifyInstance) {
  const { monitorKey } = settings
  if (!monitorKey) return
  clock.enable()
  every(MINUTE, 'The delay of the service', nextMinute)
  server.get('/metrics', ({ headers }, reply) => {
    reply.header('cache-control', 'no-store').type('text/plain; version=0.0.4; charset=utf-8')
    return isKey(headers.authorization, `Bearer ${monitorKey}`) ? reply.send(text()) : reply.code(401).send('')
  })
}

/*
 * Serves voice at /wss/voice: each message is parsed by read and becomes a heartbeat echo, a
 * signal passed on or a join. The closure of connect remembers the place that the last join gave.
 */
import type { FastifyInstance } from 'fastify'
import type { WebSocket } from 'ws'
import type { FromPhone, FromVoiceService, VoiceSignal } from '../../protocol/voice'
import { askerOf } from '../accounts/sessions'
import { mountLines } from '../lines'
import { enter, leave, pass, type Place } from './channels'

/** How long a place is kept for somebody whose line broke. Their voice goes on meanwhile. */
const GRACE = 10_000

function read(text: string): FromPhone | undefined {
  try {
    const message = JSON.parse(text) as Partial<Record<string, unknown>> | null
    // The text "null" is valid JSON, and taking fields from null would throw, so an empty object
    // replaces it.
    const { event, token, line, to, signal } = message ?? {}
    if (event === 'heartbeat') return { event }
    if (event === 'join' && typeof token === 'string' && typeof line === 'string') return { event, token, line }
    if (event === 'signal' && typeof to === 'string' && signal) return { event, to, signal: signal as VoiceSignal }
  } catch {
    // Not ours.
  }
  return undefined
}

function connect(line: WebSocket, session: string | undefined) {
  let place: Place | undefined
  const say = (message: FromVoiceService) => line.send(JSON.stringify(message))

  line.on('message', (data) => {
    // The session is looked up for each message and not once at the start, so a sign-out counts
    // from the next message on.
    const account = askerOf(session)?.account
    // Whoever signed out speaks to nobody any more.
    if (!account) return line.close()
    const message = read(String(data))
    if (message?.event === 'heartbeat') say(message)
    if (message?.event === 'signal' && place) pass(place, message.to, message.signal)
    if (message?.event === 'join') {
      place = enter(account, message.token, message.line, say)
      if (!place) say({ event: 'refused' })
    }
  })
  // The place is read when the 10 seconds are over, and leave does nothing if a newer join has
  // already replaced it.
  line.on('close', () => setTimeout(() => place && leave(place), GRACE).unref())
}

export const mountVoice = (server: FastifyInstance) => mountLines(server, '/wss/voice', connect)

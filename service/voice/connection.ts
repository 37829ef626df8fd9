/*
 * Runs one voice connection: it checks who is asking, then turns each text from the phone into a
 * call to enter, pass or leave. The place that enter returns is held in the closure, and signals
 * are dropped until there is one. The end of the session gives the place up at once, a broken
 * connection only after GRACE.
 */
import type { FromPhone, FromVoiceService, VoiceSignal } from '../../protocol/voice'
import { askerOf, onSessionEnd } from '../accounts/sessions'
import { readFields } from '../json'
import type { Connect } from '../connections'
import { enter, leave, pass, type Place } from './channels'

/** How long a place is kept for somebody whose connection broke. Their voice goes on meanwhile, unless they leave the room. */
const GRACE = 60_000

function isSignal(signal: unknown): signal is VoiceSignal {
  // Object() turns null and undefined into an empty object, so odd input fails the checks instead
  // of throwing.
  const { description, candidate, lost } = Object(signal) as Record<string, unknown>
  return lost === true || typeof Object(description).sdp === 'string' || typeof Object(candidate).candidate === 'string'
}

function read(text: string): FromPhone | undefined {
  const { event, token, stay, to, signal } = readFields(text)
  if (event === 'heartbeat') return { event }
  if (event === 'join' && typeof token === 'string' && typeof stay === 'string' && stay.length < 100) return { event, token, stay }
  if (event === 'signal' && typeof to === 'string' && isSignal(signal)) return { event, to, signal }
  return undefined
}

export const speak: Connect = (socket, session) => {
  const account = askerOf(session)?.account
  if (!account) return void socket.close()
  let place: Place | undefined
  const say = (message: FromVoiceService) => socket.send(JSON.stringify(message))

  const go = () => place && leave(place)
  let isOver = false
  const stay = onSessionEnd(account.uId, () => {
    isOver = true
    go()
    socket.close()
  })
  socket.on('close', () => {
    stay()
    // Whoever rejoins within the 60 seconds has a new Place in the channel; this late call then
    // finds the old one gone, and nobody is told anything.
    if (!isOver) setTimeout(go, GRACE).unref()
  })
  return (text) => {
    if (isOver) return
    const message = read(text)
    if (message?.event === 'heartbeat') say(message)
    if (message?.event === 'signal' && place) pass(place, message.to, message.signal)
    if (message?.event === 'join') {
      place = enter(account, message.token, message.stay, say)
      if (!place) say({ event: 'refused' })
    }
  }
}

import { createHmac } from 'node:crypto'
import type { VoiceServer } from '../../protocol/voice'
import { settings } from '../settings'

/** A password for a TURN server lasts for a long evening. */
const SECONDS = 12 * 3600

/** Servers that help browsers across networks. TURN passwords are made for one person and run out by themselves. */
export function serversFor(korvaneId: number): VoiceServer[] {
  const { iceServers, iceSecret } = settings
  const stun = iceServers.filter((url) => url.startsWith('stun'))
  const turn = iceServers.filter((url) => url.startsWith('turn'))
  const username = `${Math.floor(Date.now() / 1000) + SECONDS}:${korvaneId}`
  return [
    ...(stun.length ? [{ urls: stun }] : []),
    // Browsers refuse a TURN server without a password.
    ...(turn.length && iceSecret
      ? [{ urls: turn, username, credential: createHmac('sha1', iceSecret).update(username).digest('base64') }]
      : []),
  ]
}

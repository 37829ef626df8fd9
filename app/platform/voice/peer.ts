import type { VoiceServer, VoiceSignal } from '../../../protocol/voice'
import { playLoud } from '../tap'
import { asSpeech } from './speech'

/** How long a connection may be on its way before it is arranged anew. */
const PATIENCE = 6000
/** One that broke often mends itself within a moment. */
const BROKEN = 1500
/** Both sides notice at nearly the same time: one call is enough. */
const SAME_MOMENT = 1500

interface Ends {
  servers: VoiceServer[]
  /** One of the two calls and the other answers, for good: two calls never cross. */
  calls: boolean
  say(signal: VoiceSignal): void
}

/** The connection to one other browser: both voices travel over it. */
export function createPeer({ servers, calls, say }: Ends) {
  const connection = new RTCPeerConnection({ iceServers: servers })
  const speaker = new Audio()
  let ear: RTCRtpReceiver | undefined
  let mouth: RTCRtpSender | undefined
  let voice: MediaStreamTrack | undefined
  let due = Date.now() + PATIENCE
  let lastCall = 0
  let lastHeard = 0

  const isBroken = () => connection.connectionState === 'disconnected' || connection.connectionState === 'failed'
  connection.addEventListener('connectionstatechange', () => (due = Date.now() + (isBroken() ? BROKEN : PATIENCE)))
  connection.addEventListener('icecandidate', ({ candidate }) => {
    if (candidate) say({ candidate: { candidate: candidate.candidate, sdpMid: candidate.sdpMid, sdpMLineIndex: candidate.sdpMLineIndex } })
  })

  /** The one way for both voices stays as it is: microphones come and go on it without another word. */
  function use(way: RTCRtpTransceiver) {
    way.direction = 'sendrecv'
    mouth = way.sender
    ear = way.receiver
    speaker.srcObject = new MediaStream([ear.track])
    playLoud(speaker)
    return mouth.replaceTrack(voice ?? null)
  }

  async function describe(description: RTCLocalSessionDescriptionInit) {
    await connection.setLocalDescription(description)
    const { type, sdp } = connection.localDescription!
    say({ description: { type: type as 'offer' | 'answer', sdp } })
  }

  async function call() {
    if (Date.now() - lastCall < SAME_MOMENT) return
    lastCall = Date.now()
    if (!mouth) await use(connection.addTransceiver('audio'))
    await describe(await connection.createOffer({ iceRestart: true }))
  }

  async function take(signal: VoiceSignal) {
    if ('candidate' in signal) return connection.addIceCandidate(signal.candidate)
    if ('lost' in signal) return calls && call()
    const { type, sdp } = signal.description
    if ((type === 'answer') !== calls) return
    await connection.setRemoteDescription({ type, sdp: asSpeech(sdp) })
    if (calls) return
    if (!mouth) await use(connection.getTransceivers()[0]!)
    await describe(await connection.createAnswer())
  }

  /** One thing after the other. What fails is tried again as long as the connection is missing. */
  let work = Promise.resolve()
  const next = (step: () => Promise<unknown>) => {
    work = work.then(step).then(
      () => {},
      (error) => console.warn('A step towards a voice failed:', error),
    )
  }
  if (calls) next(call)

  return {
    signal: (signal: VoiceSignal) => next(() => take(signal)),
    /**
     * Arranges a missing connection anew: a broken one at once when somebody `cameBack`, else after a while.
     * One side can be cut off while the other hears well, so either notices for itself.
     */
    heal(cameBack = false) {
      if (connection.connectionState === 'connected' || (Date.now() < due && !(cameBack && isBroken()))) return
      due = Date.now() + PATIENCE
      if (calls) next(call)
      else say({ lost: true })
    },
    /** Sends this voice from now on, or none. */
    speak(track: MediaStreamTrack | undefined) {
      if (track === voice) return
      voice = track
      next(async () => mouth?.replaceTrack(voice ?? null))
    },
    /** From 0 to 1. */
    hear(loudness: number) {
      speaker.volume = loudness
      // iPhones leave the volume to their keys, but they can be silent.
      speaker.muted = !loudness
    },
    /** How loud the other voice is just now, from 0 to 1. */
    level() {
      const [source] = ear?.getSynchronizationSources() ?? []
      // Who falls silent stops sending; the last sound must not count again.
      if (!source || source.rtpTimestamp === lastHeard) return 0
      lastHeard = source.rtpTimestamp
      return source.audioLevel ?? 0
    },
    close() {
      connection.close()
      speaker.srcObject = null
    },
  }
}
export type Peer = ReturnType<typeof createPeer>

/*
 * Holds a direct audio connection to each other person worth connecting to. The place in the
 * channel brings lists of people, from which `meet` opens, keeps or closes connections, and
 * signals, which go to the connection they belong to. Changes of microphone, mutes and volumes end
 * in `settle`, which brings the connections in line with the present state. While a channel is
 * held, timers measure the voices, and the report each second also lets connections heal.
 */
import type { VoicePerson, VoiceServer } from '../../../protocol/voice'
import type { VoiceEngine, VoiceListener } from '../voice'
import { type PlaceInChannel, takePlace } from './entrance'
import { createHearing } from './hearing'
import { createMeter, watchLevels } from './levels'
import { createMicrophone } from './microphone'
import { createPeer, type Peer } from './peer'

/** The number of the own voice in reports. */
const SELF = 0

/** Voices travel straight from browser to browser; the service only says who may speak with whom. Some browsers carry none. */
export function createEngine(): VoiceEngine | undefined {
  if (!('RTCPeerConnection' in globalThis)) return undefined
  let listener: Partial<VoiceListener> = {}
  let place: PlaceInChannel | undefined
  let stopWatching: (() => void) | undefined
  let maySpeak = false
  /** Everybody there is a connection to, by their stay. */
  const others = new Map<string, { person: VoicePerson; peer: Peer }>()
  let meter: ReturnType<typeof createMeter> | undefined

  const hearing = createHearing()
  const microphone = createMicrophone(
    (track) => {
      meter?.close()
      meter = track && createMeter(track)
      settle()
    },
    () => listener.onMicrophoneLost?.(),
  )

  /** Who may not speak is neither sent nor heard, whatever their browser does. */
  function settle() {
    for (const { person, peer } of others.values()) {
      peer.speak(maySpeak ? microphone.track : undefined)
      peer.hear(person.speaks ? hearing.loudness(person.id) : 0)
    }
  }
  const settling =
    <Given extends unknown[]>(change: (...given: Given) => unknown) =>
    (...given: Given) => {
      change(...given)
      settle()
    }

  function part(stay: string) {
    others.get(stay)?.peer.close()
    others.delete(stay)
  }

  /** Whoever hasn't come back yet is still heard over the connection from before. */
  const stayOf = ({ id, stay }: VoicePerson) => stay || [...others].find(([, { person }]) => person.id === id)?.[0]

  /** Two listeners have nothing to say to each other. */
  function meet(told: VoicePerson[], servers: VoiceServer[]) {
    const { name, signal } = place!
    const people = told.flatMap((person) => {
      const stay = stayOf(person)
      return stay ? [{ ...person, stay }] : []
    })
    maySpeak = people.some(({ stay, speaks }) => stay === name && speaks)
    // While this side may not speak, A who speaks is wanted and B who only listens is not; once
    // `maySpeak` holds, both are.
    const wanted = new Map(
      people.filter(({ stay, speaks }) => stay !== name && (speaks || maySpeak)).map((person) => [person.stay, person]),
    )
    for (const stay of others.keys()) if (!wanted.has(stay)) part(stay)
    // Comes before new peers are made, so it touches just those that stayed; one that isn't broken
    // keeps its usual patience.
    for (const { peer } of others.values()) peer.heal(true)
    for (const [stay, person] of wanted) {
      // Both browsers compare the same two names, so exactly one of them gets `calls`.
      const peer = others.get(stay)?.peer ?? createPeer({ servers, calls: name < stay, say: (words) => signal(stay, words) })
      others.set(stay, { person, peer })
    }
    settle()
  }

  function* voices(): Iterable<[number, { level(): number }]> {
    if (meter && maySpeak) yield [SELF, meter]
    for (const { person, peer } of others.values()) if (person.speaks) yield [person.id, peer]
  }

  // Takes the own voice out of the rest: { 0: 120, 7: 80 } becomes 120 and { 7: 80 }. If it wasn't
  // measured, it counts as 0.
  function report({ [SELF]: own = 0, ...volumes }: Record<number, number>) {
    listener.onVolumes?.(own, volumes)
    for (const { peer } of others.values()) peer.heal()
  }

  // Connections go before the microphone, whose closing calls `settle`: by then none is left to
  // update. Mutes and the general volume outlast the channel.
  function leaveChannel() {
    place?.leave()
    place = undefined
    stopWatching?.()
    for (const stay of others.keys()) part(stay)
    microphone.close()
    hearing.forgetVolumes()
  }

  return {
    joinChannel(token) {
      leaveChannel()
      stopWatching = watchLevels(voices, report)
      place = takePlace({
        token,
        onPeople: meet,
        onSignal: (from, signal) => others.get(from)?.peer.signal(signal),
        onRefused: () => [...others.keys()].forEach(part),
        onElsewhere() {
          // Leaves first, so that a listener who joins again from its callback keeps the new
          // place.
          leaveChannel()
          listener.onElsewhere?.()
        },
      })
      return place.firstTry
    },
    leaveChannel,
    // An opening overtaken by a later closing resolves too, though no microphone is open then.
    enableLocalAudio: async (enabled) => (enabled ? microphone.open() : microphone.close()),

    muteAllRemoteAudioStreams: settling(hearing.muteAll),
    muteRemoteAudioStream: settling(hearing.mute),
    adjustPlaybackSignalVolume: settling(hearing.setVolume),
    adjustUserPlaybackSignalVolume: settling(hearing.setVolumeOf),
    listen: (next) => (listener = next),
  }
}

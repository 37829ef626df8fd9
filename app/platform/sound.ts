import { serverNow } from '@/utils/clock'
import { pause, within } from '@/utils/time'
import { onTap } from './tap'

/** A short sound. Its `id` is its place: another one under the same id cuts it off. */
export interface Effect {
  id: number
  address: string
  /** From 0 to 100, as all volumes here. */
  volume: number
  /** How often it plays again; -1 never stops. */
  loops?: number
  /** 1 is the recording's own. */
  pitch?: number
  /** From -1 (left) to 1 (right). */
  pan?: number
  /** Where to begin, in milliseconds. */
  from?: number
  /** When it begins, by the clock of the service, so that phones beside each other speak with one voice: early ones wait, late ones join in. */
  due?: number
  /** Its time has come, whether the phone is heard or not. */
  begins?(): void
}

/** Sounds and music of the app. They need no voice channel and no microphone. */
interface SoundPlayer {
  /** Ends when the sound has: played out, cut off, or silent because its file is not here. Answers how many milliseconds it takes. */
  playEffect(effect: Effect): Promise<number>
  stopAllEffects(): void
  /** Takes the place of the music before. `times` -1 never stops. */
  playMusic(address: string, times: number): void
  stopMusic(): void
  setMusicVolume(volume: number): void
}

/** A sound that is not here by then comes too late. It is kept for the next time. */
const SOON = 2000

/** How long it is ready for the next sound. */
const REST = 5000

let context: AudioContext | undefined
let users = 0
let resting: ReturnType<typeof setTimeout> | undefined

/** Silence costs a phone as much as music, so what nobody uses is switched off. */
function restSoon() {
  clearTimeout(resting)
  resting = setTimeout(() => users || void context?.suspend(), REST)
}

/** Where everything that the app plays and measures runs together. Calls and other apps may interrupt it; a tap brings it back. */
export function audio(): AudioContext {
  if (!context) {
    context = new AudioContext({ latencyHint: 'interactive' })
    onTap(wake)
  }
  return context
}

async function wake() {
  restSoon()
  if (audio().state !== 'running') await audio().resume()
}

/** Keeps it running until the answer is called. */
export function useAudio() {
  users++
  void wake()
  return () => {
    users--
    restSoon()
  }
}

const recordings = new Map<string, Promise<AudioBuffer | undefined>>()
function recording(address: string) {
  const known = recordings.get(address)
  if (known) return known
  const load = async () => {
    const answer = await fetch(address)
    if (!answer.ok) throw new Error(`${address} answered ${answer.status}`)
    return audio().decodeAudioData(await answer.arrayBuffer())
  }
  const fresh = load().catch(() => void recordings.delete(address))
  recordings.set(address, fresh)
  return fresh
}

interface Playing {
  source: AudioBufferSourceNode
  gain: GainNode
  ended: Promise<void>
}

function start(
  buffer: AudioBuffer,
  { volume, loops = 0, pitch = 1, pan = 0, from = 0 }: Omit<Effect, 'id' | 'address' | 'due' | 'begins'>,
): Playing {
  const source = new AudioBufferSourceNode(audio(), { buffer, playbackRate: pitch, loop: loops !== 0 })
  const gain = new GainNode(audio(), { gain: volume / 100 })
  source.connect(gain).connect(new StereoPannerNode(audio(), { pan })).connect(audio().destination)
  const ended = new Promise<void>((done) => source.addEventListener('ended', () => done()))
  const rest = useAudio()
  void ended.then(rest)
  source.start(0, from / 1000)
  if (loops > 0) source.stop(audio().currentTime + ((loops + 1) * buffer.duration - from / 1000) / pitch)
  return { source, gain, ended }
}

const effects = new Map<number, Playing>()
let round = 0
let music: Playing | undefined
let wantedMusic = ''
let musicVolume = 100

async function play({ id, address, due, begins, ...how }: Effect) {
  const asked = round
  const buffer = await within(SOON, recording(address))
  // Before the first tap nothing may sound, and what waited would all sound at once.
  await within(300, wake())
  const length = (buffer?.duration ?? 0) * 1000
  if (due) await pause(due - serverNow())
  const late = due ? Math.max(0, serverNow() - due) : 0
  if (!buffer || asked !== round || late >= length) return length
  begins?.()
  if (audio().state !== 'running') return length
  effects.get(id)?.source.stop()
  const playing = start(buffer, due ? { ...how, from: late } : how)
  effects.set(id, playing)
  await playing.ended
  if (effects.get(id) === playing) effects.delete(id)
  return length
}

export const sound: SoundPlayer = {
  // One that waits for its time keeps the sound on, for it must begin on the dot.
  playEffect: (effect) => play(effect).finally(useAudio()),
  stopAllEffects() {
    round++
    for (const { source } of effects.values()) source.stop()
  },

  async playMusic(address, times) {
    this.stopMusic()
    wantedMusic = address
    const buffer = await recording(address)
    if (buffer && wantedMusic === address && !music) music = start(buffer, { volume: musicVolume, loops: times < 0 ? -1 : times - 1 })
  },
  stopMusic() {
    wantedMusic = ''
    music?.source.stop()
    music = undefined
  },
  setMusicVolume(volume) {
    musicVolume = volume
    music?.gain.gain.setTargetAtTime(volume / 100, audio().currentTime, 0.05)
  },
}

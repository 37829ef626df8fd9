import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, readdirSync, symlinkSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { even, highpass, peak, room, shelf } from './filters.ts'
import { spell } from './readings.ts'
import { type Signal, RATE, bend, mix, noise, samples, scale, trim } from './signal.ts'
import { type Speaker, type Voice, voices } from './voices.ts'

const SPOKEN_RATE = 22_050
const WAV_HEADER = 44

/** Reads Chinese characters. (The plain `cmn` voice spells out their pinyin in English.) */
const READER = 'cmn-latn-pinyin'

/** The speech program takes voices only from its own data folder: this is that folder with ours in it. */
function voiceFolder(): string {
  const home = mkdtempSync(join(tmpdir(), 'voices-'))
  const data = execFileSync('espeak-ng', ['--version'], { encoding: 'utf8' })
    .match(/Data at: (.+)/)?.[1]
    ?.trim()
  if (!data) throw new Error('espeak-ng does not say where its data lies')
  const ours = join(home, 'espeak-ng-data')
  mkdirSync(join(ours, 'voices', '!v'), { recursive: true })
  for (const entry of readdirSync(data)) if (entry !== 'voices') symlinkSync(join(data, entry), join(ours, entry))
  for (const [name, voice] of Object.entries<Voice>(voices)) {
    const pitch = voice.pitch.map((hertz) => Math.round(hertz * voice.size)).join(' ')
    const lines = ['language variant', `name ${name}`, `pitch ${pitch}`, ...(voice.mouth ?? [])]
    writeFileSync(join(ours, 'voices', '!v', name), lines.join('\n'))
  }
  return home
}

let folder: string | undefined

function read(text: string, speaker: Speaker): Signal {
  folder ??= voiceFolder()
  const { pace, size } = voices[speaker]
  const wav = execFileSync(
    'espeak-ng',
    [`--path=${folder}`, '-b', '1', '-v', `${READER}+${speaker}`, '-s', `${Math.round(pace * size)}`, '-z', '--stdout', spell(text)],
    { maxBuffer: 2 ** 26 },
  )
  const count = (wav.length - WAV_HEADER) >> 1
  return Float32Array.from({ length: count }, (_, i) => wav.readInt16LE(WAV_HEADER + i * 2) / 32_768)
}

/** Breath that follows the loudness of the voice: it hides the buzz of a computed throat. */
function breath(signal: Signal, amount: number): Signal {
  const hiss = noise(7)
  const pace = 1 / samples(0.015)
  let loud = 0
  const air = signal.map((s) => {
    loud += (Math.abs(s) - loud) * pace
    return hiss() * loud
  })
  return scale(highpass(shelf(air, 5000, -6), 1800), amount * 0.25)
}

/** Says a Chinese text. */
export function speak(text: string, speaker: Speaker): Signal {
  const voice: Voice = voices[speaker]
  const sway = noise(text.length)
  let drift = 0
  // A sentence sinks a little from start to end, and no throat holds a pitch quite still.
  const speed = (progress: number) => {
    drift += (sway() * 0.02 - drift) * 0.0008
    return (SPOKEN_RATE / RATE / voice.size) * (1.03 - 0.06 * progress + drift)
  }
  let signal = bend(read(text, speaker), speed)
  signal = mix([
    { at: 0, sound: signal },
    { at: 0, sound: breath(signal, voice.air) },
  ])
  signal = highpass(signal, 75)
  signal = peak(signal, 210, 5, 0.7)
  signal = peak(signal, 1000, -5, 0.9)
  signal = shelf(signal, 2500, voice.bright)
  signal = even(signal)
  return trim(room(trim(signal), voice.room, 0.35), 0.01, 0.05, -42)
}

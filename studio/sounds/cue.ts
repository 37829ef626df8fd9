import { highpass } from './filters.ts'
import { level } from './loudness.ts'
import { type Signal, around, mix, RATE, samples, trim } from './signal.ts'
import { speak } from './speech.ts'
import type { Speaker } from './voices.ts'

/** How a file comes to be: made new, or the same sound as another file ("folder/name"). */
type Cue = { make: () => Signal } | { same: string }

/** Files of one folder by name. */
export type Cues = Record<string, Cue>

/** Loudness in LUFS: speech leads, everything else stays under it. */
const LOUD = { table: -15, speech: -18, effect: -21, touch: -30, music: -26 }

/** Takes away what a phone's speaker can't give, so that it doesn't count as loudness. */
const audible = (signal: Signal) => highpass(signal, 170)

const whole =
  (loudness: number) =>
  (sound: () => Signal): Cue => ({ make: () => level(around(sound(), audible), loudness) })
const played =
  (loudness: number) =>
  (sound: () => Signal): Cue => ({ make: () => level(end(audible(sound())), loudness) })

/** Lets a sound die away, but not the player wait for silence. */
const end = (signal: Signal) => trim(signal, 0.001, 0.12, -48)

export const effect = played(LOUD.effect)
export const touch = played(LOUD.touch)
export const music = played(LOUD.music)
/** What repeats keeps its length to the sample. */
export const rhythm = whole(LOUD.effect)
export const musicLoop = whole(LOUD.music)

export const same = (file: string): Cue => ({ same: file })

export const say = (text: string, speaker: Speaker = 'storyteller'): Cue => ({ make: () => level(speak(text, speaker), LOUD.speech) })

/** What friends round one table hear: as loud as a phone can be, and then time to do as they were told. */
export const sayToAll = (text: string, pause: number, speaker: Speaker = 'storyteller'): Cue => ({
  make: () => {
    const spoken = level(speak(text, speaker), LOUD.table)
    return mix([
      { at: 0, sound: spoken },
      { at: spoken.length / RATE, sound: new Float32Array(samples(pause)) },
    ])
  },
})

/** A sound that the voice comes in over, `from` seconds later. */
export const sayOver = (sound: () => Signal, from: number, text: string, speaker: Speaker = 'storyteller'): Cue => ({
  make: () => {
    const under = { at: 0, sound: level(audible(sound()), LOUD.effect - 2) }
    const voice = { at: from, sound: level(speak(text, speaker), LOUD.speech) }
    return level(end(mix([under, voice])), LOUD.speech)
  },
})

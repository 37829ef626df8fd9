import { bandpass, highpass, lowpass } from './filters.ts'
import { type Signal, RATE, draw, fade, mix, noise, samples, scale } from './signal.ts'

const NOTES = ['C', 'C#', 'D', 'D#', 'E', 'F', 'F#', 'G', 'G#', 'A', 'A#', 'B']

/** Pitch of a note such as "D4" in hertz. */
export function pitch(note: string): number {
  const key = NOTES.indexOf(note.slice(0, -1)) + 12 * (Number(note.at(-1)) + 1)
  return 440 * 2 ** ((key - 69) / 12)
}

const wave = (hertz: number, t: number) => Math.sin(2 * Math.PI * hertz * t)

/** A small felt bell, the app's signature: three partials that die away one after the other. */
export function bell(note: string, ring = 1.6): Signal {
  const hertz = pitch(note)
  const partials = [
    [1, 1, 1],
    [2.76, 0.28, 0.45],
    [5.4, 0.1, 0.18],
  ] as const
  const sound = draw(ring, (t) =>
    partials.reduce((sum, [ratio, loud, last]) => sum + loud * wave(hertz * ratio, t) * Math.exp((-5 * t) / (ring * last)), 0),
  )
  return fade(lowpass(sound, 7000), 0.002, 0.05)
}

/** A plucked string, such as a zither's. The `soft`er, the closer to a fingertip than to a nail. */
export function pluck(note: string, ring = 1.4, soft = 0.5): Signal {
  const hertz = pitch(note)
  const partials = Array.from({ length: Math.min(20, Math.floor(6500 / hertz)) }, (_, i) => i + 1)
  const string = draw(ring, (t) =>
    partials.reduce(
      (sum, k) => sum + (Math.sin(k * 0.7) / k ** (1 + soft)) * wave(hertz * k, t) * Math.exp((-4 * t * (1 + 0.35 * (k - 1))) / ring),
      0,
    ),
  )
  return fade(string, 0.002, 0.08)
}

/** A wooden block: the knock of a table or a door. */
export function wood(hertz: number, ring = 0.09): Signal {
  const grain = noise(3)
  const sound = draw(ring, (t) => {
    const body = wave(hertz, t) + 0.5 * wave(hertz * 1.62, t) + 0.3 * grain() * Math.exp(-t * 900)
    return body * Math.exp((-6 * t) / ring)
  })
  return fade(lowpass(sound, 5500), 0.0008, 0.01)
}

/** A frame drum; the skin's pitch falls as it settles. Its upper tones are what a phone's speaker can give. */
export function drum(hertz = 90, ring = 0.7): Signal {
  const hand = noise(5)
  let turn = 0
  const sound = draw(ring, (t) => {
    turn += (hertz * (1 + 1.2 * Math.exp(-t * 38))) / RATE
    const skin = wave(1, turn) + 0.7 * wave(2.3, turn) * Math.exp(-t * 9) + 0.5 * wave(3.6, turn) * Math.exp(-t * 14)
    return (skin + 0.3 * hand() * Math.exp(-t * 160)) * Math.exp((-5 * t) / ring)
  })
  return fade(lowpass(sound, 2600), 0.001, 0.05)
}

/** Held notes that swell and go, like a quiet choir. */
export function pad(notes: string[], length: number, swell = 0.4): Signal {
  const voices = notes.flatMap((note) => [pitch(note) * 0.9985, pitch(note) * 1.0015])
  const sound = draw(length, (t) => {
    const level = Math.sin(Math.PI * Math.min(1, t / length) ** (2 * swell)) ** 1.5
    return level * voices.reduce((sum, hertz) => sum + wave(hertz, t) + 0.3 * wave(hertz * 2, t) + 0.12 * wave(hertz * 3, t), 0)
  })
  return scale(lowpass(sound, 1800), 1 / voices.length)
}

/** Air that moves past: `path` gives its pitch in hertz over its length, 0 to 1. */
export function whoosh(length: number, path: (progress: number) => number, narrow = 1.5): Signal {
  const air = noise(17)
  const steps = 24
  const whole = draw(length, air)
  const part = length / steps
  const pieces = Array.from({ length: steps }, (_, step) => {
    const start = samples(step * part)
    const piece = bandpass(whole.slice(start, start + samples(part * 2)), path(step / steps), narrow)
    return { at: step * part, sound: fade(piece, part, part) }
  })
  const sound = mix(pieces)
  return sound.map((s, i) => s * Math.sin((Math.PI * i) / sound.length) ** 2)
}

/** A chirp: a whistle that slides from one pitch to another. */
export function whistle(from: number, to: number, length: number): Signal {
  let turn = 0
  return draw(length, (t) => {
    turn += (from + (to - from) * (t / length) ** 0.7) / RATE
    return Math.sin(2 * Math.PI * turn) * Math.sin((Math.PI * t) / length) ** 1.3
  })
}

/** A playing card that lands on felt. */
export function card(seed = 1): Signal {
  const paper = noise(seed)
  const sound = draw(0.12, (t) => paper() * (Math.exp(-t * 70) * Math.min(1, t * 200) + 0.8 * Math.exp(-((t - 0.055) ** 2) * 90_000)))
  return fade(lowpass(highpass(sound, 500), 4800), 0.002, 0.02)
}

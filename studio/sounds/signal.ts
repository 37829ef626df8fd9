/** One channel of sound: samples from −1 to 1, `RATE` of them a second. */
export type Signal = Float32Array

/** Enough for a phone's speaker, and half the size of the usual 48,000. */
export const RATE = 24_000

export const samples = (seconds: number) => Math.round(seconds * RATE)
export const decibels = (db: number) => 10 ** (db / 20)

/** A signal drawn by a function of time in seconds. */
export const draw = (seconds: number, at: (t: number) => number): Signal =>
  Float32Array.from({ length: samples(seconds) }, (_, i) => at(i / RATE))

/** The same noise at every run, so that an unchanged sound stays the same file. */
export function noise(seed: number): () => number {
  let state = seed
  return () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 31 - 1
  }
}

export const scale = (signal: Signal, gain: number): Signal => signal.map((s) => s * gain)

export interface Part {
  at: number
  sound: Signal
  gain?: number
}

/** Lays sounds over each other. With `loop` seconds, what rings past the end comes back in at the start. */
export function mix(parts: Part[], loop?: number): Signal {
  const length = loop ? samples(loop) : Math.max(...parts.map((part) => samples(part.at) + part.sound.length))
  const sum = new Float32Array(length)
  for (const { at, sound, gain = 1 } of parts) {
    const start = samples(at)
    for (let i = 0; i < sound.length; i++) sum[(start + i) % length]! += sound[i]! * gain
  }
  return sum
}

/** Runs a filter or room over a loop twice and keeps the second round, which begins as it ends. */
export function around(signal: Signal, change: (signal: Signal) => Signal): Signal {
  const twice = new Float32Array(signal.length * 2)
  twice.set(signal)
  twice.set(signal, signal.length)
  return change(twice).slice(signal.length, signal.length * 2)
}

/** Plays a signal at another speed, which moves pitch and body size alike; `speed` may change along the way. */
export function bend(signal: Signal, speed: (progress: number) => number): Signal {
  const out: number[] = []
  const at = (i: number) => signal[i] ?? 0
  for (let position = 0; position < signal.length; position += speed(position / signal.length)) {
    const i = Math.floor(position)
    const x = position - i
    const [a, b, c, d] = [at(i - 1), at(i), at(i + 1), at(i + 2)]
    out.push(b + 0.5 * x * (c - a + x * (2 * a - 5 * b + 4 * c - d + x * (3 * (b - c) + d - a))))
  }
  return Float32Array.from(out)
}

export function fade(signal: Signal, into: number, out: number): Signal {
  return signal.map((s, i) => s * Math.min(1, i / samples(into), (signal.length - 1 - i) / samples(out)))
}

/** Cuts the silence at both ends, leaving a breath so that no consonant is bitten off. */
export function trim(signal: Signal, before = 0.01, after = 0.03, floorDb = -46): Signal {
  const floor = signal.reduce((top, s) => Math.max(top, Math.abs(s)), 0) * decibels(floorDb)
  const loud = (s: number) => Math.abs(s) > floor
  const first = signal.findIndex(loud)
  const last = signal.findLastIndex(loud)
  return fade(signal.slice(Math.max(0, first - samples(before)), last + samples(after)), 0.004, after)
}

/*
 * Measures how loud a signal seems and brings it to a target without hard clipping. `level` rests
 * on `loudness`, which weights the signal by pitch, then averages the power of overlapping 0.4 s
 * blocks, leaving out the quiet ones.
 */
import { highpass, shelf } from './filters.ts'
import { type Signal, decibels, samples, scale } from './signal.ts'

const toDb = (power: number) => 10 * Math.log10(power + 1e-12)
const lufs = (powers: number[]) => toDb(powers.reduce((sum, power) => sum + power, 0) / powers.length) - 0.691

/** Loudness as people hear it, in LUFS (ITU-R BS.1770): quiet stretches don't count. */
export function loudness(signal: Signal): number {
  const heard = highpass(shelf(signal, 1682, 4), 38, 0.5)
  const block = samples(0.4)
  const powers: number[] = []
  // The first block is measured even if the sound is shorter. Its power is still divided by a full
  // block, so a steady 0.1 s sound reads about 6 dB quieter.
  for (let start = 0; start === 0 || start + block <= heard.length; start += block / 4) {
    powers.push(heard.slice(start, start + block).reduce((sum, s) => sum + s * s, 0) / block)
  }
  const audible = powers.filter((power) => lufs([power]) > -70)
  if (!audible.length) return -70
  const gate = lufs(audible) - 10
  return lufs(audible.filter((power) => lufs([power]) > gate))
}

export const loudest = (signal: Signal) => signal.reduce((top, s) => Math.max(top, Math.abs(s)), 0)

const KNEE = 0.6
const TOP = 0.84

/** Rounds off what would reach past −1.5 dB. */
const soften = (signal: Signal): Signal =>
  signal.map((s) => {
    const over = Math.abs(s) - KNEE
    return over <= 0 ? s : Math.sign(s) * (KNEE + (TOP - KNEE) * Math.tanh(over / (TOP - KNEE)))
  })

/** Brings a sound to a loudness in LUFS. */
export function level(signal: Signal, target: number): Signal {
  // Softening peaks costs loudness, so a second round measures again and makes up most of it.
  const once = soften(scale(signal, decibels(target - loudness(signal))))
  return soften(scale(once, decibels(target - loudness(once))))
}

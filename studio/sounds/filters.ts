/*
 * Shapes signals after they are drawn. The tone filters each work out six coefficients and leave
 * the sample loop to `run`; `even` and `room` keep loops of their own, because they need a moving
 * level or delay lines. Each returns a new signal and leaves its input as it was; only `room`
 * makes it longer.
 */
import { type Signal, RATE, samples } from './signal.ts'

type Coefficients = [b0: number, b1: number, b2: number, a0: number, a1: number, a2: number]

function run(signal: Signal, [b0, b1, b2, a0, a1, a2]: Coefficients): Signal {
  // The last two inputs and outputs. They start from silence at every call, so a loop filtered
  // once would not close; `around` runs it twice for that reason.
  let [x1, x2, y1, y2] = [0, 0, 0, 0]
  return signal.map((x) => {
    // Dividing by a0 here lets callers pass their coefficients unscaled.
    const y = (b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2) / a0
    ;[x2, x1, y2, y1] = [x1, x, y1, y]
    return y
  })
}

const angle = (hertz: number, q: number) => {
  const w = (2 * Math.PI * hertz) / RATE
  return { cos: Math.cos(w), alpha: Math.sin(w) / (2 * q) }
}

export function lowpass(signal: Signal, hertz: number, q = 0.707): Signal {
  const { cos, alpha } = angle(hertz, q)
  return run(signal, [(1 - cos) / 2, 1 - cos, (1 - cos) / 2, 1 + alpha, -2 * cos, 1 - alpha])
}

export function highpass(signal: Signal, hertz: number, q = 0.707): Signal {
  const { cos, alpha } = angle(hertz, q)
  return run(signal, [(1 + cos) / 2, -1 - cos, (1 + cos) / 2, 1 + alpha, -2 * cos, 1 - alpha])
}

export function bandpass(signal: Signal, hertz: number, q: number): Signal {
  const { cos, alpha } = angle(hertz, q)
  return run(signal, [alpha, 0, -alpha, 1 + alpha, -2 * cos, 1 - alpha])
}

/** Lifts or lowers a band around a frequency. */
export function peak(signal: Signal, hertz: number, db: number, q = 1): Signal {
  const { cos, alpha } = angle(hertz, q)
  // Half the decibels, as the factor is used twice, above and below the line: at the centre the
  // gain is a². For 4 dB, a is about 1.26 and the gain about 1.58.
  const a = 10 ** (db / 40)
  return run(signal, [1 + alpha * a, -2 * cos, 1 - alpha * a, 1 + alpha / a, -2 * cos, 1 - alpha / a])
}

/** Lifts or lowers everything above a frequency. */
export function shelf(signal: Signal, hertz: number, db: number, q = 0.707): Signal {
  const { cos, alpha } = angle(hertz, q)
  const a = 10 ** (db / 40)
  const r = 2 * Math.sqrt(a) * alpha
  return run(signal, [
    a * (a + 1 + (a - 1) * cos + r),
    -2 * a * (a - 1 + (a + 1) * cos),
    a * (a + 1 + (a - 1) * cos - r),
    a + 1 - (a - 1) * cos + r,
    2 * (a - 1 - (a + 1) * cos),
    a + 1 - (a - 1) * cos - r,
  ])
}

/** Brings quiet and loud syllables closer together: above −24 dB, two steps in give one step out. */
export function even(signal: Signal): Signal {
  const threshold = 0.063
  const rise = Math.exp(-1 / samples(0.004))
  const fall = Math.exp(-1 / samples(0.12))
  let level = 0
  return signal.map((s) => {
    const now = Math.abs(s)
    const pace = now > level ? rise : fall
    // The level follows within about 4 ms when the sound grows but takes about 120 ms to let go,
    // so the gain doesn't flutter with each swing of the wave.
    level = now + (level - now) * pace
    // A level of 0.252 is four times the threshold, so the sample is halved: −12 dB comes out as
    // −18.
    return level > threshold ? s * (threshold / level) ** 0.5 : s
  })
}

const ECHOES = [0.0297, 0.0371, 0.0411, 0.0437]
const BLURS = [0.005, 0.0017]

/** The one room that every voice and instrument of the app stands in: small, wooden, a little dull. */
export function room(signal: Signal, wet: number, tail = 0.6): Signal {
  const length = signal.length + samples(tail)
  let sum = new Float32Array(length)
  for (const echo of ECHOES) {
    const line = new Float32Array(samples(echo))
    // What is left after one trip round the line, chosen so that `tail` seconds take away 60 dB.
    // An echo of 0.0297 s with a tail of 0.6 s keeps about 0.71.
    const keep = 10 ** ((-3 * echo) / tail)
    let dull = 0
    for (let i = 0; i < length; i++) {
      const slot = i % line.length
      // Read before the slot is overwritten: it still holds what went in one line's length ago.
      const back = line[slot]!
      sum[i]! += back / ECHOES.length
      dull = back * 0.7 + dull * 0.3
      line[slot] = (signal[i] ?? 0) + dull * keep
    }
  }
  for (const blur of BLURS) {
    const line = new Float32Array(samples(blur))
    sum = sum.map((s, i) => {
      const slot = i % line.length
      const back = line[slot]!
      line[slot] = s + back * 0.6
      // Feeding back and subtracting the same 0.6 smears the echoes in time while leaving every
      // pitch as strong as before; the two numbers must stay equal.
      return back - line[slot]! * 0.6
    })
  }
  return sum.map((s, i) => (signal[i] ?? 0) + s * wet)
}

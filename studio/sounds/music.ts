import { tune } from './effects.ts'
import { lowpass, room } from './filters.ts'
import { bell, card, drum, pad, pluck, whistle, wood } from './instruments.ts'
import { type Part, type Signal, around, draw, mix, noise } from './signal.ts'

/** Music that repeats without a seam: whatever rings at its end is already there at its start. */
const loop = (seconds: number, parts: Part[], wet: number): Signal => around(mix(parts, seconds), (signal) => room(signal, wet, 1))

/** A sleeping town: wind, crickets, a few bells far away. Wind and choir sink where the loop turns over. */
export function night(): Signal {
  const length = 32
  const turn = (2 * Math.PI) / length
  const air = noise(31)
  const gusts = draw(length, (t) => air() * (1 - Math.cos(turn * t)) * (0.6 + 0.4 * Math.sin(3 * turn * t)))
  const choir = [
    ['D4', 'A4', 'F5'],
    ['A#3', 'F4', 'D5'],
    ['G3', 'D4', 'A#4'],
    ['A3', 'E4', 'D5'],
  ]
  const chirr = mix([0, 0.055, 0.11].map((at) => ({ at, sound: whistle(4100, 4200, 0.04) })))
  const crickets = [2, 2.9, 3.8, 7.5, 8.4, 13, 13.9, 14.8, 15.7, 20.5, 21.4, 26, 26.9, 27.8]
  return loop(
    length,
    [
      { at: 0, sound: lowpass(gusts, 700), gain: 0.3 },
      ...choir.map((chord, i) => ({ at: i * 8, sound: pad(chord, 8.6, 0.5), gain: 0.7 })),
      ...tune('. D5 . . . A4 . F5 . . D5 . . . G5 . . F5 . . D5 . . A4 . . E5 . D5', 1, (note) => bell(note, 3), 0.16),
      ...crickets.map((at) => ({ at, sound: chirr, gain: 0.04 })),
    ],
    0.5,
  )
}

/** Cards are shuffled and roles handed out: a quick zither that ends on an open question. */
export function dealing(): Signal {
  const beat = 0.25
  const zither = ['D4 A4 D5 A4 F4 A4 D5 A4 D4 A#4 D5 A#4 F4 A#4 D5 A#4', 'G4 A#4 D5 A#4 G4 C5 D5 C5 A4 C#5 E5 C#5 A4 E5 A5'].join(' ')
  const bass = 'D3 . . . D3 . . . A#2 . . . A#2 . . . G2 . . . G2 . . . A2 . . . A2'
  const cards = '. . x . . . x x . . x . . . x x . . x . . . x x x x x x x x x'
  const drums = 'x . . . . . . . x . . . . . . . x . . . . . . . x . x . x . x'
  return room(
    mix([
      ...tune(zither, beat, (note) => pluck(note, 0.9), 0.7),
      ...tune(bass, beat, (note) => pluck(note, 1.6, 0.4), 0.7),
      ...tune(cards, beat, () => card(8), 0.7),
      ...tune(drums, beat, () => drum(107, 0.5), 0.5),
      ...tune('D5 A5', 0, (note) => bell(note, 2.4), 0.45, 31 * beat),
    ]),
    0.25,
  )
}

const bars = (bar: string) => Array.from({ length: 8 }, () => bar).join(' ')

/** The liar's table: a bass on tiptoe, a zither that knows more than it says. */
export function bluff(): Signal {
  const beat = 0.3
  const bass = [
    'D3 . . A2 D3 . F3 . G3 . . D3 G3 . A#3 .',
    'A3 . . E3 A3 . G3 . D3 . A2 . D3 . C#3 C3',
    'A#2 . . F3 A#2 . D3 . G3 . . D3 G3 . F3 .',
    'E3 . . A#3 A3 . C#3 . D3 . A2 . D3 . . .',
  ].join(' ')
  const zither = [
    '. . D5 . C#5 D5 . A4 . . A#4 . A4 A#4 . G4',
    '. . A4 . G#4 A4 . E4 F4 . E4 . D4 . . .',
    '. . F5 . E5 F5 . D5 . . D5 . C#5 D5 . A#4',
    '. G4 . A#4 C#5 . E5 . D5 . . . . . . .',
  ].join(' ')
  return loop(
    64 * beat,
    [
      ...tune(bass, beat, (note) => pluck(note, 0.8, 0.4), 0.8),
      ...tune(zither, beat, (note) => pluck(note, 0.7, 0.3), 0.5),
      ...tune(bars('. . x . . . x .'), beat, () => card(12), 0.4),
      ...tune(bars('. . . . . . x .'), beat, () => wood(880, 0.06), 0.25),
      ...tune(bars('x . . . . . . .'), beat, () => drum(102, 0.4), 0.5),
    ],
    0.25,
  )
}

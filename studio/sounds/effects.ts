/*
 * Builds the game's short sounds: parts are placed in seconds, laid over each other by `mix` and,
 * for the larger ones, sent through `room` for an echo. `tune` turns a written score into such
 * parts. Every word of a score takes one step and any word but "." calls the player, so the "x" in
 * drum and wood lines is a bare mark that the player ignores. The instruments seed their noise
 * with fixed numbers, so calling a function again gives the same samples.
 */
import { lowpass, room } from './filters.ts'
import { bell, card, drum, pad, pluck, whistle, whoosh, wood } from './instruments.ts'
import { type Part, type Signal, draw, fade, mix, noise } from './signal.ts'

/** Notes one after the other, `step` seconds apart; "." is a rest. */
export const tune = (notes: string, step: number, play: (note: string) => Signal, gain = 1, from = 0): Part[] =>
  notes.split(/\s+/).flatMap((note, i) => (note === '.' ? [] : [{ at: from + i * step, sound: play(note), gain }]))

const chime = (ring: number) => (note: string) => bell(note, ring)
/**
 * Ring and softness are fixed first, which leaves a function of the note alone, as `tune` expects
 * of its player.
 */
const string =
  (ring: number, soft = 0.5) =>
  (note: string) =>
    pluck(note, ring, soft)

// Touches: heard hundreds of times an evening, so they are short and woody.
export const click = () => wood(540, 0.06)

export const select = () => mix([{ at: 0, sound: wood(760, 0.05) }, ...tune('A5 D6', 0.05, chime(0.3), 0.35, 0.01)])

export const playCard = () =>
  room(
    mix([
      { at: 0, sound: card(4) },
      { at: 0.07, sound: drum(160, 0.22), gain: 0.9 },
      { at: 0.09, sound: bell('D5', 0.5), gain: 0.12 },
    ]),
    0.2,
    0.3,
  )

// Turns of the game.
export const yourTurn = () => room(mix(tune('A5 D6', 0.16, chime(0.9))), 0.2, 0.4)

export const skillUsed = () => room(mix(tune('D5 A5 E6', 0.07, chime(0.9))), 0.35)

/**
 * The two leading rests hold the drum back to 0.28 s; its third stroke falls at 4 × 0.14 = 0.56 s.
 * The closing bells start right there, and their step of 0 makes them sound together instead of
 * one after the other.
 */
export const curtainUp = () =>
  room(
    mix([
      ...tune('. . x x x', 0.14, () => drum(119, 0.5), 0.7),
      ...tune('D4 . A4 . D5 . F#5', 0.09, string(1.2), 0.8),
      ...tune('D5 A5', 0, chime(1.6), 0.45, 0.56),
    ]),
    0.25,
  )

export const birds = () => {
  // Each row is a start in seconds, then the pitch in hertz where the chirp begins and where it
  // ends.
  const tit = [
    [0, 3100, 4200],
    [0.13, 3900, 3300],
    [0.26, 3200, 4300],
    [1.5, 4300, 3400],
    [1.66, 3500, 4500],
  ] as const
  const finch = [
    [0.8, 2700, 3500],
    [0.92, 2700, 3500],
    [1.04, 2700, 3500],
  ] as const
  // A chirp lasts 0.09 s and the rows of one song lie at least 0.12 s apart, so a bird never sings
  // over itself; the two songs may overlap.
  const sing = (song: typeof tit | typeof finch, gain: number) =>
    song.map(([at, from, to]) => ({ at, sound: whistle(from, to, 0.09), gain }))
  return room(mix([...sing(tit, 1), ...sing(finch, 0.5)]), 0.3, 0.5)
}

// Outcomes: the good side rises to a bright third, the evil side sinks to a crooked fifth.
export const light = () => room(mix([...tune('D5 F#5 A5 D6', 0.1, chime(1.5), 0.6), ...tune('D4 . A4', 0.1, string(1.4), 0.7)]), 0.3)

export const dark = () =>
  room(
    mix([
      { at: 0, sound: drum(84, 1.1) },
      ...tune('A4 G#4 D4', 0.17, string(1.5, 0.6), 0.8),
      { at: 0, sound: pad(['D4', 'G#4'], 1.8, 0.3), gain: 0.35 },
    ]),
    0.4,
    0.9,
  )

/**
 * Strings and bells share one step and one grid, so the rests matter: the bells double the strings
 * from the fourth step on, at 0.33, 0.55 and 0.77 s. Adding a word to one line alone would pull
 * them apart.
 */
export const triumph = () =>
  room(
    mix([
      ...tune('D4 F#4 A4 D5 . F#5 . A5', 0.11, string(1.6), 0.7),
      ...tune('. . . D5 . F#5 . A5', 0.11, chime(2), 0.6),
      ...tune('x . . x . . . x', 0.11, () => drum(119, 0.6), 0.7),
      { at: 0.6, sound: pad(['D4', 'F#4', 'A4'], 2.6, 0.35), gain: 0.4 },
    ]),
    0.3,
    0.8,
  )

/**
 * The drum falls on steps 0, 3 and 5, together with D5, G#4 and D4; C5 at 0.38 s sounds without
 * it.
 */
export const doom = () =>
  room(
    mix([
      ...tune('x . . x . x', 0.19, () => drum(78, 1.2), 0.9),
      ...tune('D5 . C5 G#4 . D4', 0.19, string(2, 0.6), 0.8),
      { at: 0.5, sound: pad(['D4', 'G#4', 'C5'], 2.8, 0.35), gain: 0.55 },
    ]),
    0.45,
    1,
  )

// A blade comes down, and hits or is turned away.
const swing = (): Part => ({ at: 0, sound: whoosh(0.4, (progress) => 1200 + 4200 * progress ** 2), gain: 2.2 })

/**
 * The blow lands at 0.33 s, while the 0.4 s swing is fading but not yet gone, so no gap opens
 * between them. `parry` uses the same moment; move both if the swing's length changes.
 */
export const stab = () =>
  room(mix([swing(), { at: 0.33, sound: drum(90, 0.9) }, { at: 0.33, sound: pluck('G#4', 1.2, 0.6), gain: 0.7 }]), 0.35, 0.7)

export const parry = () =>
  room(mix([swing(), { at: 0.33, sound: wood(1250, 0.16) }, ...tune('D6 A6', 0.03, chime(1.1), 0.5, 0.33)]), 0.35, 0.7)

// The goddess looks into a soul.
export const gaze = () =>
  room(
    mix([{ at: 0, sound: pad(['D4', 'A4', 'E5'], 6.5, 0.5), gain: 0.5 }, ...tune('. D5 . E5 . A5 . . E5 . D6', 0.45, chime(2.2), 0.4)]),
    0.5,
    1.2,
  )

export const revealed = () =>
  room(
    mix([...tune('A4 D5 E5 A5 D6', 0.08, chime(1.4), 0.45), { at: 0, sound: whoosh(0.7, (progress) => 700 + 2600 * progress), gain: 0.8 }]),
    0.4,
    0.8,
  )

// The liar's table.
const dealt = () =>
  mix([
    { at: 0, sound: whoosh(0.16, (progress) => 2600 - 1200 * progress), gain: 1.4 },
    { at: 0.1, sound: card(9) },
  ])
/** The five cards of one player, as fast as they fly; the next one's follow at once. */
export const deal = () =>
  mix(
    Array.from({ length: 5 }, (_, at) => ({ at: at * 0.24, sound: dealt() })),
    1.2,
  )

/**
 * The five ticks run from 0.3 to 0.52 s, and the last knock follows at 0.66 s.
 */
export const load = () =>
  room(
    mix([
      { at: 0, sound: wood(1500, 0.04) },
      { at: 0.07, sound: wood(900, 0.06) },
      ...tune('x x x x x', 0.055, () => wood(2100, 0.02), 0.5, 0.3),
      { at: 0.66, sound: wood(700, 0.1) },
    ]),
    0.25,
    0.3,
  )

/**
 * A heartbeat is two strokes, the second lower and softer. In `heartbeat` the last stroke starts
 * at 1.24 s and rings 0.45 s, so it is over by 1.69 s and nothing wraps round the two-second loop.
 */
const beat = (at: number): Part[] => [
  { at, sound: drum(125, 0.4) },
  { at: at + 0.24, sound: drum(105, 0.45), gain: 0.7 },
]
/** Two beats in two seconds, to be repeated. */
export const heartbeat = () => mix([...beat(0), ...beat(1)], 2)

/** Everybody holds their breath until the last card turns. */
export const suspense = () =>
  mix([...beat(0), ...beat(0.85), ...beat(1.6), { at: 2.3, sound: card(6), gain: 1.4 }, { at: 2.36, sound: wood(520, 0.08) }])

export const shot = () => {
  // Made anew at each call: the generator moves on with every sample, so a shared one would give a
  // different bang the second time.
  const powder = noise(23)
  const bang = lowpass(
    draw(0.5, (t) => powder() * Math.exp(-t * 22)),
    2600,
  )
  return room(
    mix([
      { at: 0, sound: fade(bang, 0.001, 0.1), gain: 1.4 },
      { at: 0, sound: drum(107, 0.5) },
    ]),
    0.5,
    0.9,
  )
}

export const slam = () =>
  room(
    mix([
      { at: 0, sound: drum(138, 0.35) },
      { at: 0, sound: wood(310, 0.12) },
      { at: 0.02, sound: card(6), gain: 0.6 },
    ]),
    0.3,
    0.4,
  )

/**
 * The drum at 0.39 s meets the last note, three steps of 0.13 s in.
 */
export const out = () => room(mix([...tune('F4 E4 D#4 D4', 0.13, string(0.9, 0.6), 0.8), { at: 0.39, sound: drum(87, 0.8) }]), 0.3, 0.5)

import type { Line } from './record'

/** What is written privately in a running game. Whom one writes to is a seat, the `ASSISTANT`, or all of the evil side. */
export const EVIL_SIDE = -1

export interface Whisper {
  from: number
  to: number
  text: string
  /** In milliseconds. */
  at: number
  /** The round of the game in which it was written. */
  round?: number
}

/** Somebody to write to, though perhaps not at this time of day. */
export interface Partner {
  seat: number
  open: boolean
}

/** What a robot has heard: all that was written to it or by it, and what the table can read in the record. */
export interface Memory {
  whispers: Whisper[]
  lines: Line[]
}

/** What two seats have written to each other. */
export const between = ({ whispers }: Memory, one: number, other: number): Whisper[] =>
  whispers.filter(({ from, to }) => (from === one && to === other) || (from === other && to === one))

/** Those of the present phase. */
export const sinceThen = ({ since }: { since: number }, whispers: Whisper[]) => whispers.filter(({ at }) => at >= since)

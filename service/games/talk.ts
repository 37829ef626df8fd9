import type { Line } from '../rooms/room'

/** Private talk in a running game. Whom one writes to is a seat or one of these two. */
export const EVIL_SIDE = -1
export const ASSISTANT = 100001

export interface Whisper {
  from: number
  to: number
  text: string
  /** In milliseconds. */
  at: number
}

/** Somebody to write to, though perhaps not at this time of day. */
export interface Partner {
  seat: number
  open: boolean
}

/** What a robot has heard: all that was written to it or by it, and what was said to everybody. */
export interface Memory {
  whispers: Whisper[]
  lines: Line[]
}

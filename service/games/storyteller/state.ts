import type { Town } from '../town/town'

/** A town with a storyteller. */
export interface ToldTown extends Town {
  /** Who is in which private room of the town; the first one is number 1. */
  rooms: number[][]
  /** The storyteller calls votes at any time of the day, and nobody nominates. */
  free?: true
  /** The last night in which everybody's choices came true at once. */
  settled?: number
}

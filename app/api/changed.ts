import type { Changed } from '../../protocol/replies'
import type { RoomStatus } from '../../protocol/status'

/** Who shows what the player's own calls have changed. */
export const shows: {
  room?(version: number): Promise<unknown>
  entered?(status: RoomStatus): void
  purse?(now: NonNullable<Changed['purse']>): void
} = {}

/** Answers once it shows, so that nobody can do the same again before they see that it was done. */
export async function show({ room, entered, purse }: Changed) {
  if (purse) shows.purse?.(purse)
  if (entered) shows.entered?.(entered)
  if (room) await shows.room?.(room)
}

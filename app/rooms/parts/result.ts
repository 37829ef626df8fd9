import type { SeatEntry } from '../../../protocol/records'
import type { RoleCard } from '../game'

/** A player at the end of a game, as the result board shows them. */
export interface ResultEntry {
  seat: SeatEntry
  role?: Omit<RoleCard, 'colour'>
  /** Did most for their side. */
  mvp?: boolean
  /** What else there is to say, such as points. */
  note?: string
}

export interface ResultSide {
  name: string
  evil?: boolean
  /** Missing where nothing was decided. */
  won?: boolean
  players: readonly ResultEntry[]
}

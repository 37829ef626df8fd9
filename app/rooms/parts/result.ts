import type { SeatEntry } from '../../../protocol/records'
import type { TeamGameOver } from '../../../protocol/status'
import type { RoleCard } from '../game'

/** A player at the end of a game, as the result board shows them. */
export interface ResultEntry {
  seat: SeatEntry
  role?: Omit<RoleCard, 'colour'> & { /** What a picture without a shape of its own is cut to a disc on. */ plate?: string }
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

/** Both sides of a finished game, the evil one first. `won` tells of each, and of neither where nothing was decided. */
export function sidesOf(
  { badUser, niceUser, badMvpSeqId, niceMvpSeqId }: Omit<TeamGameOver, 'medalCompleteList'>,
  won: { evil?: boolean; good?: boolean },
  cardOf: (role: number) => ResultEntry['role'],
): ResultSide[] {
  const playersOf = ({ user }: TeamGameOver['niceUser'], best: number) =>
    user.map((seat) => ({ seat, role: cardOf(seat.userGame.selfRole), mvp: seat.userGame.seqId === best }))
  return [
    { name: '坏人阵营', evil: true, won: won.evil, players: playersOf(badUser, badMvpSeqId) },
    { name: '好人阵营', won: won.good, players: playersOf(niceUser, niceMvpSeqId) },
  ]
}

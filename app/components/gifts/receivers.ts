import { isTaken } from '@/rooms/session/session'
import type { Seat, SeatEntry } from '../../../protocol/records'
import { LEADER } from '../../../protocol/rooms'

/** Somebody who can get a gift. */
export interface GiftTarget {
  avat: string
  /** The seat, from 0 on. */
  qIndex: number
  korvaneId: number
  isStoryPlayer: boolean
}

export const targetOf = ({ userBase, userGame }: SeatEntry, isStoryPlayer = false): GiftTarget => ({
  avat: userBase.cdnPortraitUrl,
  qIndex: isStoryPlayer ? LEADER : userGame.seqId,
  korvaneId: userBase.korvaneId,
  isStoryPlayer,
})

/** Everybody else at the table: whoever leads the story first, then seat by seat. */
export function receivers(seats: readonly Seat[], storyPlayer: SeatEntry | undefined, self: SeatEntry | undefined): GiftTarget[] {
  const leader = storyPlayer?.userBase.korvaneId
  const others = seats.filter(isTaken).filter(({ userBase }) => userBase.korvaneId !== leader)
  return [
    ...(storyPlayer ? [targetOf(storyPlayer, true)] : []),
    ...others.map((seat) => targetOf(seat)).sort((one, other) => one.qIndex - other.qIndex),
  ].filter(({ korvaneId }) => korvaneId !== self?.userBase.korvaneId)
}

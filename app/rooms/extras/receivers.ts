import type { GiftTarget } from '@/components/gifts/giving'
import type { Seat, SeatEntry } from '../../../protocol/records'
import { LEADER } from '../../../protocol/rooms'
import { isTaken } from '../seats'

const targetOf = ({ userBase }: SeatEntry, label: string): GiftTarget => ({
  korvaneId: userBase.korvaneId,
  avat: userBase.cdnPortraitUrl,
  label,
})

/**
 * Everybody at the table: the player, whoever leads the story, then seat by seat.
 * Somebody who only watches is there while a gift is meant for them.
 */
export function receivers(
  seats: readonly Seat[],
  storyPlayer: SeatEntry | undefined,
  self: SeatEntry | undefined,
  meant?: SeatEntry,
): GiftTarget[] {
  const others = seats
    .filter(isTaken)
    .filter(({ userGame }) => userGame.seqId !== LEADER)
    .sort((one, other) => one.userGame.seqId - other.userGame.seqId)
  const all = [
    ...(self ? [targetOf(self, '自己')] : []),
    ...(storyPlayer ? [targetOf(storyPlayer, '说书')] : []),
    ...others.map((seat) => targetOf(seat, String(seat.userGame.seqId + 1))),
    ...(meant ? [targetOf(meant, '观众')] : []),
  ]
  return all.filter(({ korvaneId }, at) => all.findIndex((target) => target.korvaneId === korvaneId) === at)
}

import { pictureOf, type SeatView } from '@/rooms/frame/look'
import type { SeatEntry } from '../../../protocol/records'
import type { Label } from './labels'

/** A seat of either Drovask room as the picture component draws it. Whoever `speaks` is not offline, whatever the service says. */
export function seatView(seat: SeatEntry, speaks: boolean, label: Label): SeatView {
  const { isOffline, isDie, isExecuted, canVote, seqId } = seat.userGame
  const isAway = isOffline === 1 && !speaks
  const isDead = isDie === 1 || isExecuted === 1
  return {
    ...pictureOf(seat),
    is_offline: isAway,
    is_die: isDead,
    die_text: isExecuted === 1 ? '处决' : '死亡',
    is_vote: canVote === 0,
    if_mask: isDead || isAway,
    user_name: seat.userBase.nickName,
    seq_id: seqId,
    ...label,
  }
}

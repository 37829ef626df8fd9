import { pictureOf, type SeatView } from '@/rooms/frame/look'
import type { SeatEntry } from '../../../protocol/records'
import type { Label } from './labels'

/** What covers a picture: absence, and what befell the player. */
interface Fate {
  isDead: boolean
  /** Whoever is heard is not offline, whatever the service says. */
  isSilent: boolean
}

/** A seat of either Drovask room as the picture component draws it. */
export const seatView = (seat: SeatEntry, { isDead, isSilent }: Fate, label: Label): SeatView => ({
  ...pictureOf(seat),
  is_offline: seat.userGame.isOffline === 1 && isSilent,
  is_die: isDead,
  die_text: seat.userGame.isExecuted === 1 ? '处决' : '死亡',
  is_vote: seat.userGame.canVote === 0,
  if_mask: isDead || (seat.userGame.isOffline === 1 && isSilent),
  user_name: seat.userBase.nickName,
  seq_id: seat.userGame.seqId,
  ...label,
})

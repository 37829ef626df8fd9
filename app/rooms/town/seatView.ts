import type { SeatView } from '@/rooms/frame/look'
import type { SeatEntry } from '../../../protocol/records'
import type { Label } from './labels'

/** What covers a picture: absence, and what befell the player. */
interface Fate {
  isDead: boolean
  /** Whoever is heard is not offline, whatever the service says. */
  isSilent: boolean
}

/** A seat of either Drovask room as the picture component draws it. */
export const seatView = ({ userBase, userGame }: SeatEntry, { isDead, isSilent }: Fate, label: Label): SeatView => ({
  portrait: userBase.cdnPortraitUrl,
  frame: userBase.equipAvatarFrame,
  svga_frame: userBase.equipAvatarFrameIndex,
  avatar_frame_Wh: userBase.equipAvatarFrameWhNum ?? 0,
  is_offline: userGame.isOffline === 1 && isSilent,
  is_die: isDead,
  die_text: userGame.isExecuted === 1 ? '处决' : '死亡',
  is_vote: userGame.canVote === 0,
  if_mask: isDead || (userGame.isOffline === 1 && isSilent),
  user_name: userBase.nickName,
  seq_id: userGame.seqId,
  ...label,
})

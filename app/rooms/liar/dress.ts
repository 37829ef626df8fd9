import { phase } from '../../../protocol/games/liar'
import type { SeatEntry } from '../../../protocol/records'
import type { LiarStatus } from '../../../protocol/status'
import type { SeatLook } from '../frame/look'
import { chambers } from './chambers'

/** What a seat shows at the card table: how many cards are left, and how often its player has tried their luck. */
export function dress({ userGame }: SeatEntry, { game }: LiarStatus): SeatLook | undefined {
  if (game.status <= phase.starting) return undefined
  const { isDie, userCards = [], failCount = 0 } = userGame
  if (isDie) return { if_mask: true, is_die: true, die_text: '出局' }
  return {
    signs: [{ name: `已接受${failCount}次幸运挑战，共4次`, icon: chambers[failCount]!, colour: 'var(--cream)' }],
    // Cards that are still being dealt don't count.
    user_identity: `${game.status > phase.deal ? userCards.length : 0}张牌`,
    user_identity_color: 'var(--state-off)',
  }
}

import { type Ref, shallowRef, watch } from 'vue'
import type { SeatEntry } from '../../../protocol/records'
import { type Dress, type SeatLook, signs } from '../frame/look'
import { selectSound } from '../session/taps'

/** How a seat looks while people are picked. */
export const pickLook = (isPicked: boolean, fits: boolean): SeatLook => (isPicked ? { ring: 'picked', signs: [signs.picked] } : fits ? { ring: 'pickable' } : {})

/** The seats after one more tap: it takes a pick back, or adds one in place of the oldest. */
export const picked = (picks: readonly number[], seat: number, most: number) =>
  picks.includes(seat) ? picks.filter((other) => other !== seat) : [...picks, seat].slice(-most)

/**
 * People that the player picks by tapping their seats, for as long as a panel is open. `most` and `fits` follow the game.
 * The page gives `pick` and `dress` to the frame, and sends `picks` when the player is sure.
 */
export function usePicks(isOpen: Ref<boolean>, { most = () => 1, fits = () => true }: { most?: () => number; fits?: (seat: SeatEntry) => boolean }) {
  const picks = shallowRef<readonly number[]>([])
  watch(isOpen, () => (picks.value = []))

  /** Answers whether the tap was meant for it. */
  function pick(seat: SeatEntry) {
    if (!isOpen.value) return false
    if (!fits(seat)) return true
    picks.value = picked(picks.value, seat.userGame.seqId, most())
    selectSound()
    return true
  }
  const dress: Dress = (seat) => (isOpen.value ? pickLook(picks.value.includes(seat.userGame.seqId), fits(seat)) : undefined)
  return { picks, pick, dress }
}

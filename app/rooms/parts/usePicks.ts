import { computed, type Ref, shallowRef, watch } from 'vue'
import { toast } from '@/components/kit/toast'
import type { SeatEntry } from '../../../protocol/records'
import { type Dress, type SeatLook, signs } from '../frame/look'
import type { RoomView } from '../frame/useRoom'
import { playerAt } from '../seats'
import { selectSound } from '../session/taps'

/** How a seat looks while people are picked. */
export const pickLook = (isPicked: boolean, fits: boolean): SeatLook =>
  isPicked ? { ring: 'picked', signs: [signs.picked] } : fits ? { ring: 'pickable' } : {}

/** The seats after one more tap: it takes a pick back, or adds one in place of the oldest. */
export const toggled = (picks: readonly number[], seat: number, most: number) =>
  picks.includes(seat) ? picks.filter((other) => other !== seat) : [...picks, seat].slice(-most)

/**
 * People that the player picks by tapping their seats, for as long as a panel is open. `most` and `fits` follow the game; whoever taps somebody who doesn't fit reads `otherwise`.
 * The page gives `pick` and `dress` to the frame, shows who is `picked`, and sends the seats in `picks` when the player is sure.
 */
export function usePicks(
  room: RoomView,
  isOpen: Ref<boolean>,
  { most = () => 1, fits = () => true, otherwise }: { most?: () => number; fits?: (seat: SeatEntry) => boolean; otherwise?: string },
) {
  const picks = shallowRef<readonly number[]>([])
  watch(isOpen, () => (picks.value = []))
  const picked = computed(() => picks.value.flatMap((seat) => playerAt(room.seats, seat) ?? []))

  /** Answers whether the tap was meant for it. */
  function pick(seat: SeatEntry) {
    if (!isOpen.value) return false
    if (!fits(seat)) {
      if (otherwise) toast(otherwise)
      return true
    }
    picks.value = toggled(picks.value, seat.userGame.seqId, most())
    selectSound()
    return true
  }
  const dress: Dress = (seat) => (isOpen.value ? pickLook(picks.value.includes(seat.userGame.seqId), fits(seat)) : undefined)
  return { picks, picked, pick, dress }
}

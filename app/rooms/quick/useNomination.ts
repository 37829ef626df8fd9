import { type Ref, watch } from 'vue'
import type { QuickStatus } from '../../../protocol/status'
import { mayBeNominated } from '../town/nomination'
import type { RoomView } from '../frame/useRoom'
import { usePicks } from '../parts/usePicks'

/** Names somebody for execution. When the time for it is over, so is the choice. */
export function useNomination(room: RoomView<QuickStatus>, open: Ref<boolean>) {
  const picking = usePicks(room, open, { fits: (seat) => !seat.isSelf && mayBeNominated(seat) })
  watch(
    () => room.status?.game.statusData.mayNominate,
    (may) => may || (open.value = false),
  )

  async function confirm() {
    if (await room.act({ actionType: 'dravelnomination', ySeqId: picking.picks.value[0]! }, '发起提名失败')) open.value = false
  }
  return { ...picking, confirm }
}

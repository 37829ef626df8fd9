import { computed } from 'vue'
import { serverNow } from '@/utils/clock'
import type { LiarStatus } from '../../../protocol/status'
import type { RoomView } from '../frame/useRoom'

/** News takes a moment: so much is nobody's delay. */
const PROMPT = 0.8

/** How many seconds of the present phase this phone has missed, so that whoever comes late sees what all others see. */
export function useLate(room: RoomView<LiarStatus>) {
  const moment = computed(() => `${room.phase} ${room.status?.game.statusStartTime}`)
  return computed(() => {
    const late = moment.value ? serverNow() / 1000 - (room.status?.game.statusStartTime ?? 0) : 0
    return late > PROMPT ? late : 0
  })
}

import { computed } from 'vue'
import { serverNow } from '@/utils/clock'
import type { LiarStatus } from '../../../protocol/status'
import { steady } from '../frame/steady'
import type { RoomView } from '../frame/useRoom'

/** A delay of so many seconds is nobody's: a message takes a moment. */
const PROMPT = 0.8

/** How many seconds of a phase had passed when this phone heard of it. Animations begin there, so that whoever comes late sees what all others see. */
export function useLate(room: RoomView<LiarStatus>) {
  // A later status of the same phase must not shift what is moving already.
  const moment = steady(() => ({ phase: room.phase, start: room.status?.game.statusStartTime ?? 0 }))
  return computed(() => {
    const late = serverNow() / 1000 - moment.value.start
    return late > PROMPT ? late : 0
  })
}

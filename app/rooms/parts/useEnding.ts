import { onScopeDispose, reactive, shallowRef, watch, watchEffect } from 'vue'
import { useTimer } from '@/composables/useTimer'
import type { GameOver } from '../../../protocol/status'
import { useMoment } from '../frame/moment'
import type { RoomView } from '../frame/useRoom'
import { isEnding } from '../session/page'
import { sealed } from './finale'

/** Each result is shown once, also to whoever was on other pages when it came. */
const seen = new WeakSet<GameOver>()

/**
 * The end of a game, once its result is here: its last moments at the table where it has some (`isTold`), the player's own splash, then
 * everybody. Who has neither won nor lost sees no splash. By then they may have left their seat, or taken one in the next game.
 */
export function useEnding(room: RoomView, { hasPlayed = () => Boolean(room.result?.user), isTold = (): boolean => false } = {}) {
  const finale = shallowRef(false)
  const splash = shallowRef(false)
  const board = shallowRef(false)
  const beginning = useTimer()
  const isComing = shallowRef(false)
  useMoment(() => (isComing.value ? sealed : undefined))
  const tellResult = () => ((hasPlayed() ? splash : board).value = true)

  watch(
    () => room.result,
    (result) => {
      if (!result) {
        // The next game has begun.
        beginning.stop()
        isComing.value = false
        finale.value = splash.value = board.value = false
      } else if (!seen.has(result)) {
        seen.add(result)
        isComing.value = true
        beginning.start(() => {
          isComing.value = false
          if (isTold()) finale.value = true
          else tellResult()
        }, 500)
      }
    },
    { immediate: true },
  )
  watch(finale, (told) => told || (room.result && tellResult()))
  watch(splash, (shown) => shown || (board.value = Boolean(room.result)))
  watchEffect(() => (isEnding.value = isComing.value || finale.value || splash.value || board.value))
  onScopeDispose(() => (isEnding.value = false))
  return reactive({ finale, splash, board })
}

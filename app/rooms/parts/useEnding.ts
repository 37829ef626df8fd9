import { reactive, shallowRef, watch } from 'vue'
import { useTimer } from '@/composables/useTimer'
import type { GameOver } from '../../../protocol/status'
import type { RoomView } from '../frame/useRoom'

/** Each result is shown once, also to whoever was on other pages when it came. */
const seen = new WeakSet<GameOver>()

/** The end of a game, once its result is here: the player's own splash, then the whole table. Who has neither won nor lost sees the table at once. */
export function useEnding(room: RoomView, hasPlayed = () => !room.isWatching) {
  const splash = shallowRef(false)
  const board = shallowRef(false)
  const beginning = useTimer()

  watch(
    () => room.result,
    (result) => {
      if (!result) {
        // The next game has begun.
        beginning.stop()
        splash.value = board.value = false
      } else if (!seen.has(result)) {
        seen.add(result)
        beginning.start(() => ((hasPlayed() ? splash : board).value = true), 500)
      }
    },
    { immediate: true },
  )
  watch(splash, (shown) => shown || (board.value = Boolean(room.result)))
  return reactive({ splash, board })
}

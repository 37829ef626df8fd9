import { reactive, shallowRef, watch } from 'vue'
import { useTimer } from '@/composables/useTimer'
import type { RoomView } from '../frame/useRoom'

/** The end of a game, once its result is here: the player's own splash, then the whole table. Who has neither won nor lost sees the table at once. */
export function useEnding(room: RoomView, hasPlayed = () => !room.isWatching) {
  const splash = shallowRef(false)
  const board = shallowRef(false)
  const beginning = useTimer()

  watch(
    () => Boolean(room.result),
    (isHere) => {
      if (isHere) beginning.start(() => ((hasPlayed() ? splash : board).value = true), 500)
    },
  )
  watch(splash, (shown) => shown || (board.value = true))
  return reactive({ splash, board })
}

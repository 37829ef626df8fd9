import { onMounted, shallowRef } from 'vue'
import { useTimer } from './useTimer'

/** Builds a page in so many turns, from the top down, so that none of them holds up a cheap phone. Answers which turn it is. */
export function useTurns(last: number) {
  const turn = shallowRef(1)
  const timer = useTimer()
  function next() {
    turn.value++
    if (turn.value < last) timer.start(next, 0)
  }
  onMounted(() => timer.start(next, 0))
  return turn
}

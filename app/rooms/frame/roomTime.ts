import { shallowRef, watch } from 'vue'
import { useTimer } from '@/composables/useTimer'
import { useMyGame } from '@/store/my_game'
import { serverNow } from '@/utils/clock'

/** How many seconds the phone's idea of the service's clock may be behind. A countdown ends so much earlier: it promises no second that isn't there. */
const BEHIND = 0.3

/** A countdown: the seconds until a moment of the service's clock, also for a phone that slept. */
export function useSecondsUntil(end: () => number) {
  const left = shallowRef(0)
  const counting = useTimer()
  function count() {
    const rest = end() - serverNow() / 1000 - BEHIND
    left.value = Math.max(0, Math.ceil(rest))
    if (left.value) counting.start(count, (rest - left.value + 1) * 1000)
  }
  watch(end, count, { immediate: true })
  return left
}

/** How long the turn of day and night takes to cover the town, as the styles know it. */
const SWEEP = 560

/** Day or night as it lies over the room: it follows the scene once the turn has covered the town. */
export function useDaytime() {
  const store = useMyGame()
  const daytime = shallowRef(store.scene.time)
  const turning = useTimer()
  const follow = () => (daytime.value = store.scene.time)
  // Only players who were there by day see the night come, and the other way round.
  watch(
    () => [store.phase, store.scene.time] as const,
    ([, time], [phase, before]) => {
      if (time === before) return
      if (phase && store.isRunning) return turning.start(follow, SWEEP)
      turning.stop()
      follow()
    },
  )
  return daytime
}

import { computed, shallowRef, watch } from 'vue'
import { useTimer } from '@/composables/useTimer'

/** Shows the entries of a list one after the other, round and round: the first for a second, every other for two. */
export function useMarquee<T>(list: () => readonly T[]) {
  const at = shallowRef(0)
  const next = useTimer()
  const step = () => {
    at.value++
    next.start(step, 2000)
  }
  watch(
    list,
    (entries) => {
      next.stop()
      at.value = 0
      if (entries.length > 1) next.start(step, 1000)
    },
    { immediate: true },
  )
  /** The entry on show, and a number that is new for each. */
  return computed(() => ({ key: at.value, entry: list()[at.value % list().length] }))
}

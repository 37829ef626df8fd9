import { computed, onScopeDispose, shallowRef, watch } from 'vue'

/** Shows the entries of a list one after the other, round and round: the first for a second, every other for two. */
export function useMarquee<T>(list: () => readonly T[]) {
  const at = shallowRef(0)
  let timer: ReturnType<typeof setTimeout> | undefined
  const step = () => {
    at.value++
    timer = setTimeout(step, 2000)
  }
  watch(list, (entries) => {
    clearTimeout(timer)
    at.value = 0
    if (entries.length > 1) timer = setTimeout(step, 1000)
  }, { immediate: true })
  onScopeDispose(() => clearTimeout(timer))
  /** The entry on show, and a number that is new for each. */
  return computed(() => ({ key: at.value, entry: list()[at.value % list().length] }))
}

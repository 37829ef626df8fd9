import { onScopeDispose, watch } from 'vue'

const PAUSE = 100

/** Takes what waits in a queue one by one, a tenth of a second apart. What comes meanwhile waits for its turn. */
export function useTurns<T>(next: () => T | undefined, take: (item: T) => void, drop: (item: T) => void) {
  let pause: ReturnType<typeof setTimeout> | undefined
  const turn = (item: T | undefined) => {
    clearTimeout(pause)
    if (item === undefined) return
    take(item)
    pause = setTimeout(drop, PAUSE, item)
  }
  watch(next, turn, { immediate: true })
  onScopeDispose(() => clearTimeout(pause))
}

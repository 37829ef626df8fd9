import { watch } from 'vue'
import { useTimer } from '@/composables/useTimer'

const PAUSE = 100

/** Takes what waits in a queue one by one, a tenth of a second apart. What comes meanwhile waits for its turn. */
export function useQueue<T>(next: () => T | undefined, take: (item: T) => void, drop: (item: T) => void) {
  const pause = useTimer()
  const turn = (item: T | undefined) => {
    pause.stop()
    if (item === undefined) return
    take(item)
    pause.start(() => drop(item), PAUSE)
  }
  watch(next, turn, { immediate: true })
}

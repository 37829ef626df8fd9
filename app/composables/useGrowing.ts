import { computed, type Ref, shallowRef } from 'vue'
import { useNearEnd } from './useNearEnd'

const STEP = 20

/**
 * The beginning of a long list, and more of it as its end comes near: a thousand rows at once would keep a cheap phone busy for seconds.
 * `end` stands below the rows and reaches up along the last ones, so that it is seen before they are.
 */
export function useGrowing<T>(all: () => readonly T[], end: Ref<HTMLElement | null>) {
  const count = shallowRef(STEP)
  const shown = computed(() => all().slice(0, count.value))
  useNearEnd(
    end,
    () => null,
    shown,
    () => count.value < all().length && (count.value += STEP),
  )
  return shown
}

import { computed } from 'vue'
import { isSame } from '@/utils/same'

/** A computed record that stays the same object for as long as it says the same: whoever draws it then has nothing to do. */
export const steady = <T>(get: () => T) =>
  computed<T>((before) => {
    const now = get()
    return before !== undefined && isSame(before, now) ? before : now
  })

import { computed } from 'vue'

/** The last value that there was: what a popup says stays while it fades. */
export const useLast = <T>(get: () => T | undefined) => computed<T | undefined>((before) => get() ?? before)

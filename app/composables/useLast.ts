import { computed } from 'vue'

/** The last value that there was: a popup keeps its words while it fades. */
export const useLast = <T>(get: () => T | undefined) => computed<T | undefined>((before) => get() ?? before)

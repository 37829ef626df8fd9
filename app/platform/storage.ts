/** What the phone remembers between runs: small values under a name, read and written at once. */
interface Storage {
  get<T>(key: string): T | undefined
  set(key: string, value: unknown): void
  remove(...keys: string[]): void
  clear(): void
}

/** A browser in private mode may refuse to keep anything; the app then forgets, and works. */
const attempt = <T>(work: () => T): T | undefined => {
  try {
    return work()
  } catch {
    return undefined
  }
}

export const storage: Storage = {
  get<T>(key: string) {
    const text = attempt(() => localStorage.getItem(key))
    return text == null ? undefined : attempt(() => JSON.parse(text) as T)
  },
  set(key, value) {
    attempt(() => (value === undefined ? localStorage.removeItem(key) : localStorage.setItem(key, JSON.stringify(value))))
  },
  remove: (...keys) => keys.forEach((key) => attempt(() => localStorage.removeItem(key))),
  clear: () => void attempt(() => localStorage.clear()),
}

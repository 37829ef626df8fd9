import { onScopeDispose, shallowRef } from 'vue'

export interface Paging<T> {
  load: (page: number, last?: T) => Promise<T[]>
  keyOf: (item: T) => string | number
  /** A shorter page is the last one. Without a size, the last one is the one that brings nothing new. */
  pageSize?: number
}

/** A list that arrives page by page: one load at a time, each item once, and nothing lost when a page fails. */
export function usePages<T>({ load, keyOf, pageSize = 1 }: Paging<T>) {
  const items = shallowRef<T[]>([])
  const loading = shallowRef(false)
  const failed = shallowRef(false)
  const ended = shallowRef(false)
  /** The page asked for last, and which asking that was: an older answer is dropped. */
  let page = 0
  let asking = 0

  async function fetch(wanted: number) {
    const own = ++asking
    page = wanted
    loading.value = true
    failed.value = false
    const known = wanted === 1 ? [] : items.value
    try {
      const arrived = await load(wanted, known.at(-1))
      if (own !== asking) return
      const keys = new Set(known.map(keyOf))
      const fresh = arrived.filter((item) => !keys.has(keyOf(item)) && keys.add(keyOf(item)))
      items.value = [...known, ...fresh]
      ended.value = !fresh.length || arrived.length < pageSize
    } catch {
      if (own === asking) failed.value = true
    }
    if (own === asking) loading.value = false
  }
  onScopeDispose(() => asking++)

  return {
    items,
    loading,
    failed,
    ended,
    /** Starts again from the first page. What is shown stays until the new page is here. */
    reload: () => fetch(1),
    retry: () => fetch(page),
    async more() {
      if (!loading.value && !failed.value && !ended.value) await fetch(page + 1)
    },
  }
}

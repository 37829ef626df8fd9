import { onScopeDispose, shallowRef } from 'vue'

export interface Paging<T> {
  load: (page: number, last?: T) => Promise<T[]>
  keyOf: (item: T) => string | number
  /** A shorter page is the last one. Without a size, the last one is the one that brings nothing new. */
  pageSize?: number
}

/** A list that arrives page by page: one load at a time, each item once, and nothing lost when a page fails. */
export function usePages<T>({ load, keyOf, pageSize }: Paging<T>) {
  const items = shallowRef<T[]>([])
  const loading = shallowRef(false)
  const failed = shallowRef(false)
  const ended = shallowRef(false)
  let page = 0
  let asked = 0

  async function fetch(next: number) {
    const ask = ++asked
    loading.value = true
    failed.value = false
    const known = next === 1 ? [] : items.value
    try {
      const arrived = await load(next, known.at(-1))
      if (ask !== asked) return
      const keys = new Set(known.map(keyOf))
      const fresh = arrived.filter((item) => !keys.has(keyOf(item)) && keys.add(keyOf(item)))
      items.value = [...known, ...fresh]
      ended.value = !fresh.length || arrived.length < (pageSize ?? 1)
      page = next
    } catch {
      if (ask === asked) failed.value = true
    }
    if (ask === asked) loading.value = false
  }
  onScopeDispose(() => asked++)

  return {
    items,
    loading,
    failed,
    ended,
    /** Starts again from the first page; a load under way is dropped. */
    reload: () => fetch(1),
    more: async () => {
      if (!loading.value && !ended.value) await fetch(page + 1)
    },
  }
}

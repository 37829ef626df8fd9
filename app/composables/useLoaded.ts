import { shallowRef } from 'vue'
import { dataOf } from '@/api/granted'
import type { ImReply } from '../../protocol/replies'

/** The data that a page is about: asked for at once, and again by `load` when that failed; `problem` says why. What is `known` of it already shows meanwhile. */
export function useLoaded<Data>(ask: () => Promise<ImReply<Data>>, known?: Data) {
  const data = shallowRef(known)
  const problem = shallowRef('')
  async function load() {
    problem.value = ''
    const reply = await ask().catch(() => undefined)
    const fresh = dataOf(reply)
    if (fresh === undefined) problem.value = reply?.message || '加载失败，请检查网络后重试'
    else data.value = fresh
  }
  void load()
  return { data, problem, load }
}

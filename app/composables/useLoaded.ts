import { shallowRef } from 'vue'
import { dataOf } from '@/api/granted'
import type { ImReply } from '../../protocol/replies'

/** What a page is about: asked for at once, and again by `load` when that failed. `problem` says why there is nothing to show. */
export function useLoaded<Data>(ask: () => Promise<ImReply<Data>>) {
  const data = shallowRef<Data>()
  const problem = shallowRef('')
  async function load() {
    problem.value = ''
    const reply = await ask().catch(() => undefined)
    data.value = dataOf(reply)
    if (data.value === undefined) problem.value = reply?.message || '加载失败，请检查网络后重试'
  }
  void load()
  return { data, problem, load }
}

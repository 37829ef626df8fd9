import { shallowRef } from 'vue'
import { dataOf, isDone, reasonIn } from '@/api/granted'
import type { ApiReply, ImReply } from '../../protocol/replies'

type Reply<Data> = ImReply<Data> | ApiReply<Data>

/** What a good reply of either host brings. */
function payloadOf<Data>(reply: Reply<Data> | undefined): Data | undefined {
  if (!reply || !('error' in reply)) return dataOf(reply)
  return isDone(reply) ? (reply as Data) : undefined
}

/** The data that a page is about: asked for at once, and again by `load` when that failed; `problem` says why, and `refused` whether the service did. What is `known` of it already shows meanwhile. */
export function useLoaded<Data>(ask: () => Promise<Reply<Data>>, known?: Data) {
  const data = shallowRef(known)
  const problem = shallowRef('')
  const refused = shallowRef(false)
  async function load() {
    problem.value = ''
    const reply = await ask().catch(() => undefined)
    const fresh = payloadOf(reply)
    refused.value = Boolean(reply) && fresh === undefined
    if (fresh === undefined) problem.value = (reply && reasonIn(reply)) || '加载失败，请检查网络后重试'
    else data.value = fresh
  }
  void load()
  return { data, problem, refused, load }
}

import * as API from '@/api'
import { isDone } from '@/api/granted'
import { toast } from '@/components/kit/toast'
import type { Edition, Rows } from '../../../protocol/endpoints/myCommon'
import type { ImReply } from '../../../protocol/replies'

interface Page {
  page: number
  page_size: number
}

/** The tabs from which a room can take its edition, and what each asks the service for. */
const sources: { text: string; ask: (page: Page) => Promise<ImReply<Rows<Edition>>> }[] = [
  { text: '常用', ask: API.myCommon.get_commonly_edition_list },
  { text: '官方', ask: API.myCommon.get_offical_borad_list },
  { text: '收藏', ask: API.myCommon.get_follow_edition_list },
  { text: '工坊', ask: (page) => API.myCommon.get_creativity_edition_list({ ...page, is_hot: 0, is_new: 0 }) },
  { text: '自制', ask: API.myCommon.get_customer_edition_list },
]
export const editionTabs = sources.map(({ text }, key) => ({ key, text }))
/** The tab of the player's own editions, which can be changed. */
export const OWN = 4

const difficulties: Record<number, string> = { 1: '初学者', 2: '普通', 3: '中等', 4: '进阶' }
export const difficultyOf = ({ difficulty }: Pick<Edition, 'difficulty'>) => difficulties[difficulty] ?? '普通'

/** One page of a tab. Says why it failed, and fails, so that a list can offer another try. */
export async function loadEditions(tab: number, page: number, page_size: number): Promise<Edition[]> {
  const reply = await sources[tab]!.ask({ page, page_size }).catch(() => undefined)
  const data: unknown = reply?.data ?? []
  const rows = Array.isArray(data) ? (data as Edition[]) : (data as Partial<Rows<Edition>>).rows
  if (isDone(reply) && rows) return rows
  const reason = (!isDone(reply) && reply?.message) || '加载失败'
  toast(reason)
  throw new Error(reason)
}

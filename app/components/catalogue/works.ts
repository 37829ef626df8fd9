import { reactive } from 'vue'
import * as API from '@/api'
import { dataOf, granted } from '@/api/granted'
import { toast } from '@/components/kit/toast'
import { dots, useNotification } from '@/store/notification'
import type { Edition, Role, Rows, Shared } from '../../../protocol/endpoints/myCommon'
import type { ImReply } from '../../../protocol/replies'

/** Editions and roles to browse: those that come with the game, and those that players made. */
export type Work = (Edition | Role) & Partial<Shared>
export const isRole = (work: Work): work is Role & Partial<Shared> => 'ability_l' in work

/** The player has not looked at it yet. */
export const isNews = (work: Work) => useNotification().showRedDot(isRole(work) ? dots.roles : dots.editions, work.id)

interface Search {
  page: number
  page_size: number
  keywords: string
}
/** What players made can be read in several orders, and apart what the player follows or made. */
export type Order = 'new' | 'hot' | 'followed' | 'own'
interface Shelf {
  size: number
  ask: (search: Search, order: Order) => Promise<ImReply<Rows<Work>>>
}
const inWorkshop = (search: Search, order: Order) =>
  ({ ...search, is_hot: order === 'hot' ? 1 : 0, is_new: order === 'new' ? 1 : 0, mine: order === 'followed' || order === 'own' ? order : undefined }) as const

/** What can be searched, by the number that the search page knows it by. */
export const shelves = {
  1: { size: 20, ask: API.myCommon.get_offical_borad_list },
  2: { size: 40, ask: API.myCommon.get_offical_role_list },
  3: { size: 10, ask: (search, order) => API.myCommon.get_creativity_edition_list(inWorkshop(search, order)) },
  4: { size: 20, ask: (search, order) => API.myCommon.get_creativity_role_list(inWorkshop(search, order)) },
} satisfies Record<number, Shelf>
export type ShelfId = keyof typeof shelves

/** The word that each shelf is narrowed by. The search page sets it; whose lists they are forgets it in the end. */
export const keywords = reactive<Record<ShelfId, string>>({ 1: '', 2: '', 3: '', 4: '' })

/** A work that stands in several lists is one record in all of them, and its page begins with it. */
const known = { editions: new Map<number, Work>(), roles: new Map<number, Work>() }
function newest(work: Work) {
  const records = isRole(work) ? known.roles : known.editions
  const record = records.get(work.id) ?? reactive(work)
  records.set(work.id, record)
  return Object.assign(record, work)
}
export const knownRole = (id: number) => known.roles.get(id) as Role | undefined
export const knownEdition = (id: number) => known.editions.get(id) as Edition | undefined

export async function browse(id: ShelfId, search: Omit<Search, 'page_size'>, order: Order): Promise<Work[]> {
  const { size, ask }: Shelf = shelves[id]
  const found = dataOf(await ask({ ...search, page_size: size }, order))
  if (!found) throw new Error('No works')
  return found.rows.map(newest)
}

const opinions = {
  follow: { flag: 'is_follow', tell: API.myCommon.update_follow_creativity, done: '关注成功', undone: '取消关注成功' },
  like: { flag: 'is_like', tell: API.myCommon.update_fav_creativity, done: '点赞成功', undone: '取消点赞成功' },
} as const

/** Follows a work or likes it, or takes that back. */
export async function toggle(work: Work, opinion: keyof typeof opinions) {
  const { flag, tell, done, undone } = opinions[opinion]
  const holds = Number(work[flag]) === 1
  if (!(await granted(tell({ id: work.id, type: isRole(work) ? 2 : 1, contro_type: holds ? 2 : 1 }), '操作失败', '操作失败'))) return
  work[flag] = holds ? 0 : 1
  if (opinion === 'like') work.like_num = Math.max(0, Number(work.like_num ?? 0) + (holds ? -1 : 1))
  toast(holds ? undone : done)
}

import { defineStore } from 'pinia'
import * as API from '@/api'
import { dataOf, granted } from '@/api/granted'
import { isRole, type Order, type Shelf, type ShelfId, shelves, type Work, type WorkshopShelf } from '@/components/catalogue/shelves'
import { toast } from '@/components/kit/toast'
import type { Edition, Role } from '../../protocol/endpoints/myCommon'

const opinions = {
  follow: { flag: 'is_follow', tell: API.myCommon.update_follow_creativity, done: '关注成功', undone: '取消关注成功' },
  like: { flag: 'is_like', tell: API.myCommon.update_fav_creativity, done: '点赞成功', undone: '取消点赞成功' },
} as const

const state = () => ({
  /** The word that each shelf is narrowed by. The search page sets it; whose lists they are forgets it in the end. */
  keywords: { 1: '', 2: '', 3: '', 4: '' } as Record<ShelfId, string>,
  /** A work that stands in several lists is one record in all of them, and its page begins with it. */
  editions: {} as Record<number, Edition>,
  roles: {} as Record<number, Role>,
  /** The shelf of what the player has just made: the workshop opens there. */
  fresh: undefined as WorkshopShelf | undefined,
})

/** The editions and roles that the player has browsed. */
export const useWorks = defineStore('works', {
  state,

  actions: {
    keep(work: Work): Work {
      const records: Record<number, Work> = isRole(work) ? this.roles : this.editions
      records[work.id] = Object.assign(records[work.id] ?? {}, work)
      return records[work.id]!
    },

    async browse(id: ShelfId, page: number, keywords: string, order: Order): Promise<Work[]> {
      const { size, ask }: Shelf = shelves[id]
      const found = dataOf(await ask({ page, page_size: size, keywords }, order))
      if (!found) throw new Error('No works')
      return found.rows.map((work) => this.keep(work))
    },

    /** Follows a work or likes it, or takes that back. */
    async toggle(work: Work, opinion: keyof typeof opinions) {
      const { flag, tell, done, undone } = opinions[opinion]
      const holds = Number(work[flag]) === 1
      if (!(await granted(tell({ id: work.id, type: isRole(work) ? 2 : 1, contro_type: holds ? 2 : 1 }), '操作失败', '操作失败'))) return
      work[flag] = holds ? 0 : 1
      if (opinion === 'like') work.like_num = Math.max(0, Number(work.like_num ?? 0) + (holds ? -1 : 1))
      toast(holds ? undone : done)
    },
  },
})

import * as API from '@/api'
import { dots, useNotification } from '@/store/notification'
import type { Edition, Role, Rows, Shared } from '../../../protocol/endpoints/myCommon'
import type { ImReply } from '../../../protocol/replies'

/** Editions and roles to browse: those that come with the game, and those that players made. */
export type Work = (Edition | Role) & Partial<Shared>
export const isRole = (work: Work): work is Role & Partial<Shared> => 'ability_l' in work

/** It comes with the game; anything else was made by a player. */
export const isOfficial = (work: Pick<Role, 'role_type'> | Pick<Edition, 'edition_type'>) =>
  Number('role_type' in work ? work.role_type : work.edition_type) === 1

/** A work that the player has not looked at yet. */
export const isNew = (work: Work) => useNotification().showRedDot(isRole(work) ? dots.roles : dots.editions, work.id)

interface Search {
  page: number
  page_size: number
  keywords: string
}
/** What players made can be read in several orders, and apart what the player follows or made. */
export type Order = 'new' | 'hot' | 'followed' | 'own'
export interface Shelf {
  size: number
  ask: (search: Search, order: Order) => Promise<ImReply<Rows<Work>>>
}
const inWorkshop = (search: Search, order: Order) =>
  ({
    ...search,
    is_hot: order === 'hot' ? 1 : 0,
    is_new: order === 'new' ? 1 : 0,
    mine: order === 'followed' || order === 'own' ? order : undefined,
  }) as const

/** What comes with the game, and what players made. The search page knows them by these numbers, too. */
export const EDITIONS = 1
export const ROLES = 2
export const MADE_EDITIONS = 3
export const MADE_ROLES = 4

/** The shelves that can be searched. */
export const shelves = {
  [EDITIONS]: { size: 20, ask: API.myCommon.get_offical_borad_list },
  [ROLES]: { size: 40, ask: API.myCommon.get_offical_role_list },
  [MADE_EDITIONS]: { size: 10, ask: (search, order) => API.myCommon.get_creativity_edition_list(inWorkshop(search, order)) },
  [MADE_ROLES]: { size: 20, ask: (search, order) => API.myCommon.get_creativity_role_list(inWorkshop(search, order)) },
} satisfies Record<number, Shelf>
export type ShelfId = keyof typeof shelves
export type WorkshopShelf = typeof MADE_EDITIONS | typeof MADE_ROLES

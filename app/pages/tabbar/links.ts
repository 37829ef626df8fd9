import type { Component } from 'vue'
import Book from '~icons/ph/book-open-text-fill'
import Tasks from '~icons/ph/clipboard-text-fill'
import Guide from '~icons/ph/compass-fill'
import Ranking from '~icons/ph/ranking-fill'
import Shop from '~icons/ph/storefront-fill'
import Invite from '~icons/ph/user-plus-fill'
import { dots, type DotType } from '@/store/notification'

/** A page behind an icon, with the feature whose dot it shows. */
export interface Link {
  text: string
  icon: Component
  page: string
  dot?: DotType
}

const tasks: Link = { text: '任务', icon: Tasks, page: '/pages/affair/task/task', dot: dots.tasks }
const ranking: Link = { text: '排行榜', icon: Ranking, page: '/pages/affair/ranking/ranking', dot: dots.ranking }
const shop: Link = { text: '商城', icon: Shop, page: '/pages/goods/index/index', dot: dots.shop }

/** Below the header of the home tab. */
export const quickList: Link[] = [
  tasks,
  ranking,
  shop,
  { text: 'Orvath百科', icon: Book, page: '/pages/borad/encyclopedia', dot: dots.encyclopedia },
]

/** Below the profile on the me tab. */
export const toolList: Link[] = [
  tasks,
  { text: '邀请好友', icon: Invite, page: '/pages/affair/invitation/invitation' },
  ranking,
  shop,
  { text: '攻略', icon: Guide, page: '/pages/affair/Strategy/Strategy', dot: dots.guides },
]

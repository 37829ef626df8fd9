import { toast } from '@/components/kit/toast'
import { open, relaunch } from '@/navigation'
import { HOME } from '@/routes'
import { useRoads } from '@/store/roads'
import { quickMatch } from '../../../protocol/rooms'

const pages: Record<string, () => unknown> = {
  '': () => {},
  '/': () => open(HOME),
  index: () => open(HOME),
  IM: () => relaunch(`${HOME}?tabActive=2`),
  Share: () => open('/pages/affair/invitation/invitation'),
  fansList: () => open('/pages/commonly/focusOn/focusOn?id=2'),
  Recharge: () => open('/pages/affair/recharge/recharge'),
}
const isGame = (router: string): router is keyof typeof quickMatch => Object.hasOwn(quickMatch, router)

/** Leads to where a task is done: a page by its name, or a game to be found. */
export function goFor(router = ''): unknown {
  if (Object.hasOwn(pages, router)) return pages[router]!()
  return isGame(router) ? useRoads().fastGame(router) : toast('游戏类型不存在')
}

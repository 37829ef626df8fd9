import { START_LOCATION } from 'vue-router'
import { router } from '@/navigation'
import { isLink } from '@/platform/app'
import { storage } from '@/platform/storage'
import { HOME, SIGN_IN } from '@/routes'
import { beginning } from './beginning'
import { isOpenToLinks } from './links'

/** Signing in, and the papers that it points to. A profile is completed by whoever has signed in. */
const forStrangers =
  /^\/(kit$|pages\/(users\/login(?!\/(perfectInfo|authLogin))|init|commonly\/(agreement|privacyPolicy|minors|contactus))\/)/i

/** A room opens by its address only for whoever sits in it. */
const isOwnRoom = (path: string, query: URLSearchParams) =>
  path.startsWith('/pages/game/') && query.get('zId') === String(storage.get('roomId'))

/** Addresses come from anywhere, so they choose the first page only where that is safe. Links are followed once the app stands. */
router.beforeEach((to, from) => {
  if (from !== START_LOCATION) return
  const query = new URLSearchParams(to.fullPath.split(/\?(.*)/s)[1])
  const known = storage.get('uid') || forStrangers.test(to.path)
  const stays = known && to.path !== SIGN_IN && !isLink(query) && (isOpenToLinks(to.path, query) || isOwnRoom(to.path, query))
  const first = stays && to.path !== HOME ? to.path : beginning()
  if (first !== to.path || isLink(query)) return first
})

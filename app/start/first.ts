import { isLink } from '@/platform/app'
import { storage } from '@/platform/storage'
import { HOME, resolve, SIGN_IN } from '@/routes'
import { beginning } from './beginning'
import { isOpenToLinks } from './links'

/** Signing in, and the papers that it points to. A profile is completed by whoever has signed in. */
const forStrangers =
  /^\/(kit$|pages\/(users\/login(?!\/(perfectInfo|authLogin))|init|commonly\/(agreement|privacyPolicy|minors|contactus))\/)/

/** A room opens by its address only for whoever sits in it. */
const isOwnRoom = (path: string, query: URLSearchParams) =>
  path.startsWith('/pages/game/') && query.get('zId') === String(storage.get('roomId'))

/** Addresses come from anywhere, so they choose the first page only where that is safe. Links are followed once the app stands. */
export function firstPage(address: string): string {
  const { path, fullPath } = resolve(address)
  const query = new URL(fullPath, address).searchParams
  const isOpen = storage.get('uid') || forStrangers.test(path)
  const stays = isOpen && !isLink(query) && (isOpenToLinks(path, query) || isOwnRoom(path, query))
  const first = stays && ![HOME, SIGN_IN].includes(path) ? path : beginning()
  return first === path && !isLink(query) ? fullPath : first
}

import { computed, shallowRef } from 'vue'
import { back, expect, open, openPages, redirect, relaunch, topPage, type OpenPage } from '@/navigation'
import { HOME } from '@/routes'
import type { RoomRoute } from '../../../protocol/rooms'
import type { Place } from './companions'

const ROOMS = '/pages/game/'
/** A lesson stands beside the rooms of its game, but is none. */
const isRoom = ({ route }: OpenPage) => route.path.startsWith(ROOMS) && route.path.endsWith('/index')

/** The player looks at a room, not at a page above it or at home. */
export const isAtRoom = computed(() => Boolean(topPage.value && isRoom(topPage.value)))

/** The room tells how its last game ended, and nothing else. */
export const isEnding = shallowRef(false)

/** The player looks at something above the room: how the game ended, the cashier, or somebody's profile. */
export const isCovered = () => isEnding.value || (!isAtRoom.value && openPages.value.some(isRoom))

const pageOf = (route: string) => `${ROOMS}${route}/index`

/** Its page is fetched while the service still looks for a seat. */
export const expectRoom = (route: RoomRoute) => expect(pageOf(route))

/** Opens the page of a room. Its address names the room and its game, but not who looks at it. Answers whether it is open. */
export async function openRoomPage({ gameName, gameId, roomId }: Place): Promise<boolean> {
  const path = pageOf(gameName)
  const address = `${path}?gId=${gameId}&zId=${roomId}`
  const top = topPage.value
  if (top?.route.path === path && top.route.query.zId === String(roomId)) return true
  if (top && isRoom(top)) return redirect(address)
  if (openPages.value.some(isRoom)) await relaunch(HOME)
  return open(address)
}

/** Leaves the page of the room, and whatever was opened above it. */
export function closeRoomPage() {
  if (topPage.value && isRoom(topPage.value)) back()
  else if (openPages.value.some(isRoom)) void relaunch(HOME)
}

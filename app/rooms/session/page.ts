import { computed } from 'vue'
import { back, open, openPages, redirect, relaunch, topPage, type OpenPage } from '@/navigation'
import { HOME } from '@/routes'
import type { Place } from './companions'

const ROOMS = '/pages/game/'
const isRoom = ({ route }: OpenPage) => route.path.startsWith(ROOMS)

/** The player looks at a room, not at a page above it or at home. */
export const isAtRoom = computed(() => Boolean(topPage.value && isRoom(topPage.value)))

/** A room's page names the room and its game. Who looks at it is no business of an address. Answers whether it is open. */
export async function openRoomPage({ gameName, gameId, roomId }: Place): Promise<boolean> {
  const path = `${ROOMS}${gameName}/index`
  const address = `${path}?gId=${gameId}&zId=${roomId}`
  const top = topPage.value
  if (top?.route.path === path && top.route.query.zId === String(roomId)) return true
  if (top && isRoom(top)) return redirect(address)
  if (openPages.value.some(isRoom)) await relaunch(HOME)
  return open(address)
}

/** Off the room's page, and off whatever was opened above it. */
export function closeRoomPage() {
  if (topPage.value && isRoom(topPage.value)) back()
  else if (openPages.value.some(isRoom)) void relaunch(HOME)
}

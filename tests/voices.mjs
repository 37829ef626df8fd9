/** The app's voices without a page around them, for a journey that listens to them in a browser. */
import { createPinia, setActivePinia } from 'pinia'
import { goIn, goOut } from '@/room/companions'
import { useAgora } from '@/store/agora'

setActivePinia(createPinia())

export function enter(roomId) {
  goIn({ gameName: 'game_dvn', gameId: 0, roomId })
  return useAgora()
}
export const leave = goOut

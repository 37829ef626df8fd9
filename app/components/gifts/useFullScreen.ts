import { watch } from 'vue'
import type { FullScreenItem } from '@/rooms/session/feed'
import { useFeed } from '@/store/feed'
import { useMyGame } from '@/store/my_game'
import { isSurplus } from './lanes'
import { STARTING } from '../../../protocol/games/phases'

/** Gifts and entrances that fill the screen play one at a time, in the order they came. The beginning of a game has the screen for itself. */
export function useFullScreen(play: (item: FullScreenItem) => Promise<void>) {
  const [store, room] = [useFeed(), useMyGame()]

  async function next() {
    const [item] = store.waitFullSvgaGiftList
    if (!item || store.isFullSvgaLock || room.phase === STARTING) return
    store.setIsFullSvgaLock(true)
    if (!isSurplus(store.waitFullSvgaGiftList)) await play(item)
    // Whoever left the room meanwhile has left its queue and its lock behind.
    if (store.waitFullSvgaGiftList[0] !== item) return
    store.setIsFullSvgaLock(false)
    store.shiftWaitFullSvgaGiftList()
  }
  watch([() => store.waitFullSvgaGiftList[0], () => room.phase, () => store.isFullSvgaLock], next, { immediate: true })
}

import { watch } from 'vue'
import { useFeed } from '@/store/feed'
import { useMyGame } from '@/store/my_game'
import { STARTING } from '../../../protocol/games/phases'
import type { FullScreenItem } from '../session/feed'
import { isSurplus } from './lanes'

/** Gifts and entrances that fill the screen play one at a time, in the order they came. The beginning of a game has the screen for itself. */
export function useFullScreen(play: (item: FullScreenItem) => Promise<void>) {
  const [feed, store] = [useFeed(), useMyGame()]

  async function next() {
    const [item] = feed.waitFullSvgaGiftList
    if (!item || feed.isFullSvgaLock || store.phase === STARTING) return
    feed.setIsFullSvgaLock(true)
    if (!isSurplus(feed.waitFullSvgaGiftList)) await play(item)
    // Whoever left the room meanwhile has left its queue and its lock behind.
    if (feed.waitFullSvgaGiftList[0] !== item) return
    feed.setIsFullSvgaLock(false)
    feed.shiftWaitFullSvgaGiftList()
  }
  watch([() => feed.waitFullSvgaGiftList[0], () => store.phase, () => feed.isFullSvgaLock], next, { immediate: true })
}

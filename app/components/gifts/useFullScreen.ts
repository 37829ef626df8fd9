import { watch } from 'vue'
import type { FullScreenItem } from '@/room/feed'
import { STARTING } from '@/room/status'
import { useMyGame } from '@/store/my_game'
import { isSurplus } from './lanes'

/** Gifts and entrances that fill the screen play one at a time, in the order they came. The beginning of a game has the screen for itself. */
export function useFullScreen(play: (item: FullScreenItem) => Promise<void>) {
  const store = useMyGame()
  let playing = false

  async function next() {
    const [item] = store.waitFullSvgaGiftList
    if (!item || playing || store.gameStatus === STARTING) return
    playing = true
    if (!isSurplus(store.waitFullSvgaGiftList)) await play(item)
    playing = false
    // The room may have been left meanwhile, and its queue with it.
    if (store.waitFullSvgaGiftList[0] === item) store.shiftWaitFullSvgaGiftList()
    else void next()
  }
  watch([() => store.waitFullSvgaGiftList[0], () => store.gameStatus], next, { immediate: true })
}

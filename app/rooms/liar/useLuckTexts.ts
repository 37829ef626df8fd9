import { watch } from 'vue'
import { toast } from '@/components/kit/toast'
import { useFeed } from '@/store/feed'
import type { RoomView } from '../frame/useRoom'

/** What people say of some gifts at this table. */
const texts: Record<string, (count: number) => string> = {
  迟早要完: (count) => `幸运值-${count}`,
  飞吻: (count) => `幸运值+${count}`,
  干杯: () => '幸运值恢复',
}

/** Gifts that are shown during a game wish their receiver luck, or the opposite. */
export function useLuckTexts(room: RoomView) {
  const store = useFeed()
  for (const next of [() => store.waitGiftList[0], () => store.waitSvgaGiftList[0]]) {
    watch(next, (gift) => {
      const text = gift && room.game.isRunning && texts[gift.giftName]?.(gift.giftNum)
      if (text) toast(`${gift.toUser}${text}`)
    })
  }
}

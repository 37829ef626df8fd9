import * as API from '@/api'
import { purchase, toRecharge } from '@/components/money/purchase'
import { storage } from '@/platform/storage'
import { useMyGame } from '@/store/my_game'
import type { GiftOrder } from '../../../protocol/endpoints/game'

/** Gives a gift to somebody in the room; everybody there sees it come. Answers whether it was given. `poor` names the event of a purse that held too little. */
export async function giveGift(gift: Pick<GiftOrder, 'yUId' | 'giftId' | 'giftCount' | 'giftType'>, poor: string, details: object = {}): Promise<boolean> {
  const store = useMyGame()
  const order: GiftOrder = { uId: storage.get('uid') ?? '', gId: store.gameId, ...gift }
  const sent = await purchase({
    // The same gift in the next game of the room is no other one.
    what: { ...order, gId: store.roomId },
    send: (paying) => API.game.sendGift({ giftArr: JSON.stringify([order]), ...paying }),
    refused: '送礼失败',
    poor: () => toRecharge(poor, details),
  })
  if (sent) void store.gameCommonMessage()
  return Boolean(sent)
}

/** Taps that follow one another so fast are one gift with a number. */
const TOGETHER = 300

/** Small gifts by a tap of their own: a tap gives one, quick taps give more. */
export function quickGifts(poor: string) {
  const counts = new Map<string, number>()
  return (giftId: number, yUId: number) => {
    const key = `${giftId} ${yUId}`
    const count = counts.get(key) ?? 0
    counts.set(key, count + 1)
    if (count) return
    setTimeout(() => {
      const giftCount = counts.get(key)!
      counts.delete(key)
      void giveGift({ yUId, giftId, giftCount, giftType: 1 }, poor)
    }, TOGETHER)
  }
}

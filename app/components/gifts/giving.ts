import * as API from '@/api'
import { purchase, toRecharge } from '@/components/money/purchase'
import { storage } from '@/platform/storage'
import { useMyGame } from '@/store/my_game'
import { pause } from '@/utils/time'
import type { GiftOrder } from '../../../protocol/endpoints/game'

/** Gives a gift to somebody in the room; everybody there sees it come. Answers whether it was given. `poor` names the event of a purse that held too little. */
export async function giveGift(
  gift: Pick<GiftOrder, 'yUId' | 'giftId' | 'giftCount' | 'giftType'>,
  poor: string,
  details: object = {},
): Promise<boolean> {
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

/** Small gifts by a tap of their own: a tap gives one, quick taps give more. Those that come while one is on its way are the next. */
export function quickGifts(poor: string) {
  const taps = new Map<string, number>()

  async function send(key: string, giftId: number, yUId: number) {
    await pause(TOGETHER)
    const giftCount = taps.get(key)!
    taps.set(key, 0)
    const given = await giveGift({ yUId, giftId, giftCount, giftType: 1 }, poor)
    if (given && taps.get(key)) return send(key, giftId, yUId)
    taps.delete(key)
  }
  return (giftId: number, yUId: number) => {
    const key = `${giftId} ${yUId}`
    const waiting = taps.get(key)
    taps.set(key, (waiting ?? 0) + 1)
    if (waiting === undefined) void send(key, giftId, yUId)
  }
}

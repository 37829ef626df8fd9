import * as API from '@/api'
import { purchase, toRecharge } from '@/components/money/purchase'
import { storage } from '@/platform/storage'
import { useMyGame } from '@/store/my_game'
import { pause } from '@/utils/time'
import type { GiftOrder, GiftsSent } from '../../../protocol/endpoints/game'

/** Somebody who can get a gift, and what the panel calls them. */
export interface GiftTarget {
  korvaneId: number
  avat?: string
  label?: string
}

export type Wish = Pick<GiftOrder, 'yUId' | 'giftId' | 'giftCount' | 'giftType'>

/** Where gifts are given, and what follows. */
export interface GivingPlace {
  /** The room whose people see them come. A gift outside a room stands in the talk with whom it is for. */
  room?: { gId: number; zId: number }
  onGiven?: (gifts: Wish[], sent: Partial<GiftsSent>) => unknown
}

/** The room that the player is in. */
export const inRoom = (): GivingPlace => {
  const store = useMyGame()
  return { room: { gId: store.gameId, zId: store.roomId }, onGiven: () => void store.gameCommonMessage() }
}

/** Taps that follow one another so fast are one gift with a number. */
const TOGETHER = 200

const isSame = (one: Wish, other: Wish) => one.yUId === other.yUId && one.giftId === other.giftId && one.giftType === other.giftType

/**
 * Gives what is tapped, every tap of it: quick ones go out together, with their sum, and those that come while some are on their way
 * are the next. `poor` names the event of a purse that held too little; what it wanted goes with it.
 */
export function quickGifts(poor: string, place: () => GivingPlace = inRoom) {
  let waiting: Wish[] = []
  let busy = false

  async function send(): Promise<void> {
    await pause(TOGETHER)
    const [gifts, { room, onGiven }] = [waiting, place()]
    waiting = []
    const uId = storage.get<string>('uid') ?? ''
    const sent = await purchase({
      // The same gift in the next game of the room is no other one.
      what: [room?.zId, gifts],
      send: (paying) =>
        API.game.sendGift({ giftArr: JSON.stringify(gifts.map((gift): GiftOrder => ({ uId, gId: room?.gId ?? 0, ...gift }))), ...paying }),
      refused: '送礼失败',
      poor: () => toRecharge(poor, gifts[0]),
    })
    if (sent) onGiven?.(gifts, sent)
    // Whoever hears that it failed decides anew.
    else waiting = []
    if (waiting.length) return send()
    busy = false
  }

  /** `most` is how many there are. */
  return (wish: Wish, most = Infinity) => {
    const same = waiting.find((other) => isSame(wish, other))
    if (same) same.giftCount = Math.min(most, same.giftCount + wish.giftCount)
    else waiting.push({ ...wish })
    if (busy) return
    busy = true
    void send()
  }
}

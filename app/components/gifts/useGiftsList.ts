import { computed, shallowRef } from 'vue'
import * as API from '@/api'
import { statistics } from '@/api/statistics'
import { quietly } from '@/api/granted'
import type { BagGift, Gift } from '../../../protocol/endpoints/game'
import { giveGift } from './giving'
import type { GiftTarget } from './receivers'

export type GiftTab = 'gift' | 'bag'
const ALL = '全部'
/** How many can be given at once, by tab. */
export const numLists = { gift: [1, 5, 10, 99], bag: [1, 5, 10, ALL] } as const

/** What the gift panel offers, what is chosen, and giving it. */
export function useGiftsList(statisticsName: string) {
  const tabName = shallowRef<GiftTab>('gift')
  const lists = shallowRef<{ gift?: Gift[]; bag?: BagGift[] }>({})
  const failed = shallowRef(false)
  const chosen = shallowRef<number>()
  const giftsNum = shallowRef<number | typeof ALL>(1)

  const list = computed<(Gift & Partial<BagGift>)[] | undefined>(() => lists.value[tabName.value])
  /** Nothing can be given from an empty list; in any other the first gift is chosen until the player chooses. */
  const giftItem = computed(() => list.value?.find(({ gift_id }) => gift_id === chosen.value) ?? list.value?.[0])

  async function load() {
    failed.value = false
    const [catalogue, bag] = await Promise.all([
      lists.value.gift ? undefined : API.game.getGiftList({ page: 1, pageNum: 20 }).catch(() => undefined),
      quietly(API.game.userGiftBag()),
    ])
    lists.value = { gift: catalogue?.giftList ?? lists.value.gift, bag: bag ? bag.giftList : lists.value.bag }
    failed.value = !list.value
  }

  function changeList(tab: GiftTab) {
    tabName.value = tab
    chosen.value = undefined
    giftsNum.value = 1
  }
  function changeGiftsId(gift: Gift) {
    void statistics.submit(`${statisticsName}-点击礼物`, { ...gift })
    chosen.value = gift.gift_id
  }

  /** The panel stays as it is, for the next one. */
  async function send({ korvaneId }: GiftTarget) {
    const gift = giftItem.value
    if (!gift) return
    const order = {
      yUId: korvaneId,
      giftId: gift.gift_id,
      giftCount: giftsNum.value === ALL ? (gift.surplus_num ?? 1) : giftsNum.value,
      giftType: tabName.value === 'bag' ? 2 : 1,
    } as const
    const sent = await giveGift(order, `${statisticsName}-礼物-余额不足-进入充值`, gift)
    if (!sent) return
    void statistics.submit(`${statisticsName}-送礼`, { ...gift, nums: order.giftCount })
    if (order.giftType === 2) await load()
  }

  return { tabName, list, failed, giftItem, giftsNum, load, changeList, changeGiftsId, send }
}

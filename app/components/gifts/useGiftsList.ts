import { computed, shallowRef } from 'vue'
import * as API from '@/api'
import { quietly } from '@/api/granted'
import { statistics } from '@/api/statistics'
import { useDialogue } from '@/store/dialogue'
import type { BagGift, Gift } from '../../../protocol/endpoints/game'
import { loadGifts } from './catalogue'
import { type GivingPlace, quickGifts, type Wish } from './giving'

type GiftTab = 'gift' | 'bag'
const ALL = '全部'
/** How many can be given at once, by tab. */
export const numLists = { gift: [1, 5, 10, 99], bag: [1, 5, 10, ALL] } as const

const [CATALOGUE, BAG] = [1, 2] as const

/** What the gift panel offers, what is chosen, and giving it. */
export function useGiftsList(statisticsName: string, place: () => GivingPlace) {
  const dialogue = useDialogue()
  const tabName = shallowRef<GiftTab>('gift')
  const bagList = shallowRef<BagGift[]>()
  const asked = shallowRef(false)
  const chosen = shallowRef<number>()
  const giftsNum = shallowRef<number | typeof ALL>(1)

  const list = computed<(Gift & Partial<BagGift>)[] | undefined>(() =>
    tabName.value === 'bag' ? bagList.value : dialogue.giftLists.length ? dialogue.giftLists : undefined,
  )
  /** Nothing can be given from an empty list; in any other the first gift is chosen until the player chooses. */
  const giftItem = computed(() => list.value?.find(({ gift_id }) => gift_id === chosen.value) ?? list.value?.[0])

  const loadBag = async () => (bagList.value = (await quietly(API.game.userGiftBag()))?.giftList ?? bagList.value)
  async function load() {
    asked.value = false
    await Promise.all([loadGifts(), loadBag()])
    asked.value = true
  }
  /** One of the two may have come without the other. */
  const failed = computed(() => asked.value && !list.value)

  function changeList(tab: GiftTab) {
    tabName.value = tab
    chosen.value = undefined
    giftsNum.value = 1
  }
  function changeGiftsId(gift: Gift) {
    void statistics.submit(`${statisticsName}-点击礼物`, { ...gift })
    chosen.value = gift.gift_id
  }

  function given(gifts: Wish[]) {
    for (const { giftId, giftCount } of gifts) {
      const gift = dialogue.giftLists.find(({ gift_id }) => gift_id === giftId)
      void statistics.submit(`${statisticsName}-送礼`, { ...gift, nums: giftCount })
    }
    if (gifts.some(({ giftType }) => giftType === BAG)) void loadBag()
  }
  const give = quickGifts(`${statisticsName}-礼物-余额不足-进入充值`, () => {
    const { room, onGiven } = place()
    return { room, onGiven: (gifts, sent) => (given(gifts), onGiven?.(gifts, sent)) }
  })

  /** The panel stays as it is, for the next one. */
  function send(yUId: number) {
    const gift = giftItem.value
    if (!gift) return
    const giftCount = giftsNum.value === ALL ? (gift.surplus_num ?? 1) : giftsNum.value
    give({ yUId, giftId: gift.gift_id, giftCount, giftType: tabName.value === 'bag' ? BAG : CATALOGUE }, gift.surplus_num)
  }

  return { tabName, list, failed, giftItem, giftsNum, load, changeList, changeGiftsId, send }
}

import { shallowRef, watch } from 'vue'
import { toast } from '@/components/kit/toast'
import { useMyPublic } from '@/store/my_public'

/** An offer to pay the rest in gold diamonds: the diamonds that are missing, and what they cost. */
export interface Mix {
  surplusNormalCoin: number
  needTransGoldCoinNums: number
}

interface MixQuestion extends Mix {
  answer(yes: boolean, always?: boolean): void
}
/** The offer that waits for the player. */
export const mixQuestion = shallowRef<MixQuestion>()

/** This player doesn't want to be asked any more. */
const ALWAYS = 'mixedPayment'
export const mixesUnasked = () => Boolean(useMyPublic().getStorageWithUser(ALWAYS))
export const mixUnasked = (yes: boolean) => useMyPublic().setStorageWithUser({ key: ALWAYS, data: yes })

/** Nobody's gold diamonds are spent without their consent. To leave it open `until` it is too late means no. */
export function agreeToMix(mix: Mix, until = () => false): Promise<boolean> {
  if (until()) return Promise.resolve(false)
  if (mixesUnasked()) {
    toast(`钻石不足，用${mix.needTransGoldCoinNums}金钻支付剩余部分`)
    return Promise.resolve(true)
  }
  mixQuestion.value?.answer(false)
  return new Promise((resolve) => {
    const stop = watch(until, (over) => over && mixQuestion.value?.answer(false))
    mixQuestion.value = {
      ...mix,
      answer(yes, always) {
        stop()
        mixQuestion.value = undefined
        if (yes && always) mixUnasked(true)
        resolve(yes)
      },
    }
  })
}

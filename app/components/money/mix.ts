import { shallowRef } from 'vue'
import { toast } from '@/components/kit/toast'
import { useMyPublic } from '@/store/my_public'

/** An offer to pay the rest in gold diamonds: the diamonds that are missing, and what they cost. */
export interface Mix {
  surplusNormalCoin: number
  needTransGoldCoinNums: number
}

export interface MixQuestion extends Mix {
  answer(yes: boolean, always?: boolean): void
}
/** The offer that waits for the player. */
export const mixQuestion = shallowRef<MixQuestion>()

/** This player doesn't want to be asked any more. */
const ALWAYS = 'mixedPayment'

/** Nobody's gold diamonds are spent without their consent. */
export function agreeToMix(mix: Mix): Promise<boolean> {
  const { getStorageWithUser, setStorageWithUser } = useMyPublic()
  if (getStorageWithUser(ALWAYS)) {
    toast(`钻石不足，用${mix.needTransGoldCoinNums}金钻支付剩余部分`)
    return Promise.resolve(true)
  }
  mixQuestion.value?.answer(false)
  return new Promise((resolve) => {
    mixQuestion.value = {
      ...mix,
      answer(yes, always) {
        mixQuestion.value = undefined
        if (yes && always) setStorageWithUser({ key: ALWAYS, data: true })
        resolve(yes)
      },
    }
  })
}

import { shallowRef } from 'vue'
import * as API from '@/api'
import { granted } from '@/api/granted'
import { toastDone } from '@/components/kit/toast'
import { useProblem } from '@/composables/useProblem'
import { useDoor } from '@/store/door'
import { refreshProfile } from '@/store/my_public'
import { idNumber } from './idNumber'

/** Who somebody is, by name and identity card. What was typed goes to the service and nowhere else. */
export function useRealName() {
  const realName = shallowRef('')
  const idCard = shallowRef('')
  /** Known once the service is satisfied. */
  const isMinor = shallowRef(false)
  const { problem, isReady } = useProblem(() => ({
    realName: !realName.value && '请填写姓名',
    idCard: (!idCard.value && '请填写身份证号') || (!idNumber.test(idCard.value) && '身份证格式不正确！请重新输入'),
  }))

  /** Answers whether the service is satisfied; if not, the player is told why and may correct it. */
  async function submit(): Promise<boolean> {
    if (!isReady()) return false

    const failure = '认证失败，请检查网络后重试'
    const reply = await granted(API.user.realIdCard({ realName: realName.value, idCard: idCard.value }), failure, failure)
    if (!reply) return false
    isMinor.value = reply.minor === 1

    useDoor().setRealNameStatus(1)
    void refreshProfile()
    toastDone('认证成功')
    return true
  }

  return { realName, idCard, isMinor, problem, submit }
}

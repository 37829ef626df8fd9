import * as API from '@/api'
import { granted } from '@/api/granted'
import { toast } from '@/components/kit/toast'
import { celebrate } from '@/components/rewards/celebrate'
import { fromFound, fromTask } from '@/components/rewards/read'
import { type DotType, markSeen, useNotification } from '@/store/notification'
import type { Task, TaskBox } from '../../../protocol/endpoints/user'

/** What tasks and chests bring, and which of them are new to the player, by the red dots of this type. Whatever came of a claim, the lists `renew`. */
export function useClaims(type: DotType, renew: () => Promise<unknown>) {
  const notification = useNotification()
  const isNew = (id: string | number) => notification.showRedDot(type, id)
  const seen = (id: string | number) => markSeen(type, id)

  async function claimTask(task: Task) {
    if (await granted(API.user.claimTask({ taskId: task.task_id }), '领取失败')) {
      seen(task.task_id)
      celebrate(fromTask(task))
    }
    await renew()
  }

  /** `tooEarly` says what the chest still lacks. */
  async function claimBox({ boxId, rewardStatus, completeStatus }: TaskBox, tooEarly: string) {
    if (rewardStatus) return toast('该宝箱已领取')
    if (!completeStatus) return toast(tooEarly)
    const reply = await granted(API.user.claimBox({ boxId }), '领取失败')
    if (reply) seen(boxId)
    if (reply?.bonusData?.length) celebrate(reply.bonusData.map(fromFound))
    await renew()
  }

  return { isNew, seen, claimTask, claimBox }
}

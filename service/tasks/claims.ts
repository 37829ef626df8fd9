import { user } from '../../protocol/endpoints/user'
import type { Reward } from '../../protocol/rewards'
import type { Account } from '../accounts/account'
import { Refusal, serve } from '../api'
import { asFound } from '../rewards/names'

/**
 * Tasks and chests are claimed by the same two operations, whoever has them on a page. Each list registers its own by the
 * form of their ids, which never meet those of another.
 */
interface Claims {
  ids: RegExp
  /** Gives the reward, once, or refuses in words. */
  claim(account: Account, id: string): readonly Reward[]
}

const tasks: Claims[] = []
const boxes: Claims[] = []
export const addTasks = (ids: RegExp, claim: Claims['claim']) => void tasks.push({ ids, claim })
export const addBoxes = (ids: RegExp, claim: Claims['claim']) => void boxes.push({ ids, claim })

function claimFrom(lists: readonly Claims[], account: Account, id = '') {
  const found = lists.find(({ ids }) => ids.test(id))
  // Those of another day have gone from the page as well.
  if (!found) throw new Refusal('任务已更新')
  return found.claim(account, id)
}

serve(user.claimTask, ({ taskId }, { account }) => {
  claimFrom(tasks, account, taskId)
  return {}
})
serve(user.claimBox, ({ boxId }, { account }) => ({ bonusData: claimFrom(boxes, account, boxId).map(asFound) }))

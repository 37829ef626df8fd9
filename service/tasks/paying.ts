import type { Reward } from '../../protocol/rewards'
import type { Account } from '../accounts/account'
import { Refusal } from '../api'
import { endDot } from '../home/dots'
import { once } from '../rewards/once'
import { give, type Rewards } from '../rewards/rewards'

/** The red dots of tasks and chests, each with the id of what can be taken. */
export const TASK_DOTS = 2

/** Pays for a task or a chest the first time that it is claimed, and refuses any further one. */
export function payOnce(account: Account, id: string, rewards: Rewards, text: string, ofDay: boolean): Reward[] {
  let given: Reward[] = []
  const work = () => {
    given = give(account, rewards, 'task', { task: text })
    endDot(account, TASK_DOTS, id)
  }
  if (!once(account, id, work, ofDay)) throw new Refusal('奖励已经领取过了')
  return given
}

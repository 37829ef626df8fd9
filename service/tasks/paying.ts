import { dots } from '../../protocol/dots'
import type { Reward } from '../../protocol/rewards'
import type { Account } from '../accounts/account'
import { Refusal } from '../api'
import { endDot } from '../home/dots'
import { once } from '../rewards/once'
import { give, type Rewards } from '../rewards/rewards'

/** Pays for a task or a chest the first time that it is claimed, and refuses any further one. */
export function payOnce(account: Account, id: string, rewards: Rewards, text: string, ofDay: boolean): Reward[] {
  let given: Reward[] = []
  const work = () => {
    given = give(account, rewards, 'task', { task: text })
    endDot(account, dots.tasks, id)
  }
  if (!once(account, id, work, ofDay)) throw new Refusal('奖励已经领取过了')
  return given
}

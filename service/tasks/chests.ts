/*
 * Lists the day's chests, marks those within reach and pays them out. Activity is summed afresh
 * from claimed tasks on each call, so nothing here stores it. The id from `idOf` ties the dot, the
 * claim and the payment together.
 */
import { dots } from '../../protocol/dots'
import { user } from '../../protocol/endpoints/user'
import type { Account } from '../accounts/account'
import { needCredit } from '../accounts/credit'
import { flag, Refusal, serve } from '../api'
import { raiseDot } from '../home/dots'
import { asTaskReward } from '../rewards/names'
import { hasClaimed } from '../rewards/once'
import { listed } from '../rewards/rewards'
import { dayOf, startOf } from '../time'
import { activityOf } from './activity'
import { addBoxes } from './claims'
import { payOnce } from './paying'
import { chests } from './table'

/** Those of today: `c20523-40` opens with forty points. */
const idOf = (points: number) => `c${dayOf()}-${points}`

export function tellOfChests(account: Account) {
  const activity = activityOf(account)
  // Every chest reached gets its dot, not just the latest: at 45 points, those of 20 and 40. Dots
  // end as tomorrow starts.
  for (const { points } of chests) if (activity >= points) raiseDot(account, dots.tasks, idOf(points), startOf(dayOf() + 1))
}

serve(user.getTreasureChestlist, (_given, { account }) => {
  const userActivity = activityOf(account)
  const boxList = chests.map(({ points, rewards }) => ({
    boxId: idOf(points),
    activityNums: points,
    completeStatus: flag(userActivity >= points),
    rewardStatus: flag(hasClaimed(account, idOf(points))),
    rewardList: listed(rewards).map(asTaskReward),
  }))
  return { userActivity, boxList }
})

addBoxes(/^c\d+-\d+$/, (account, id) => {
  // Ids are rebuilt with today's number, so yesterday's fits the pattern but finds no chest.
  const chest = chests.find(({ points }) => idOf(points) === id)
  if (!chest) throw new Refusal('任务已更新')
  if (activityOf(account) < chest.points) throw new Refusal(`活跃度不足，需要${chest.points}活跃度`)
  needCredit(account, 'tasks')
  // Comes last, so that a refusal above leaves the chest unclaimed.
  return payOnce(account, id, chest.rewards, `${chest.points}活跃宝箱`, true)
})

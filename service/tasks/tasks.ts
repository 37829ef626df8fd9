/*
 * Lists the daily and growing tasks with an account's progress, raises a dot for what can be
 * taken, and pays claims. No progress is kept here: answers, dots and claims work it out with
 * progressOf, counted from the day in `since`. The id ties them together, as the same one names
 * the dot, the claim and the payment.
 */
import { dots } from '../../protocol/dots'
import { type Task as Shown, user } from '../../protocol/endpoints/user'
import type { Account } from '../accounts/account'
import { needCredit } from '../accounts/credit'
import { onVisit } from '../accounts/visits'
import { flag, Refusal, serve } from '../api'
import { raiseDot } from '../home/dots'
import { asTaskReward } from '../rewards/names'
import { hasClaimed } from '../rewards/once'
import { listed } from '../rewards/rewards'
import { onArrival } from '../socket'
import { dayOf, startOf } from '../time'
import { idToday } from './activity'
import { tellOfChests } from './chests'
import { addTasks } from './claims'
import { payOnce } from './paying'
import { onProgress, progressOf } from './progress'
import { daily, growth, type Task } from './table'

interface Listed {
  id: string
  task: Task
  /** The day from which it counts; 0 for ever. */
  since: number
}
/**
 * Built anew on each call, so that ids and starting day move on at midnight while the service
 * runs.
 */
const today = (): Listed[] => daily.map((task) => ({ id: idToday(task.key), task, since: dayOf() }))
/**
 * These ids hold no day, so such a task is paid once and not again the next day.
 */
const always: readonly Listed[] = growth.map((task) => ({ id: `g-${task.key}`, task, since: 0 }))

const isDone = (account: Account, { task, since }: Listed) => progressOf(account, task, since) >= task.times

/** What can be taken gets its dot, for as long as it can. */
function tellOfTasks(account: Account, mayBeDone: (task: Task) => boolean) {
  // A daily dot ends at the next midnight in China; for a growing task `since` is 0, which is
  // passed on as the end.
  for (const listed of [...today(), ...always].filter(({ task }) => mayBeDone(task)))
    if (isDone(account, listed) && !hasClaimed(account, listed.id))
      raiseDot(account, dots.tasks, listed.id, listed.since && startOf(listed.since + 1))
}
onProgress(tellOfTasks)
// Since their first look at the home page today, each was told as it was done.
onArrival((account) => account.visited === dayOf() || tellOfTasks(account, () => true))
onVisit((account) => tellOfTasks(account, () => true))

const show = (account: Account, { id, task, since }: Listed): Shown => {
  const done = progressOf(account, task, since)
  return {
    task_id: id,
    task_desc: task.text,
    task_complete_degree: done,
    task_need_degree: task.times,
    task_complete_status: flag(done >= task.times),
    task_receive_reward: flag(hasClaimed(account, id)),
    task_router: task.router,
    rewardList: listed(task.rewards).map(asTaskReward),
  }
}
serve(user.getEveryDay, (_given, { account }) => ({ taskList: today().map((task) => show(account, task)) }))
serve(user.getGrowthTask, (_given, { account }) => ({ taskList: always.map((task) => show(account, task)) }))

// The pattern lets ids of old days through, and the exact comparison with today's refuses them.
// Credit is asked before payOnce, so a refused claim stays open.
addTasks(/^(d\d+|g)-\w+$/, (account, id) => {
  const found = [...today(), ...always].find((known) => known.id === id)
  if (!found) throw new Refusal('任务已更新')
  if (!isDone(account, found)) throw new Refusal('任务还没有完成')
  needCredit(account, 'dailyTasks')
  const given = payOnce(account, id, found.task.rewards, found.task.text, found.since > 0)
  tellOfChests(account)
  return given
})

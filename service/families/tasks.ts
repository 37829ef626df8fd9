import { dots } from '../../protocol/dots'
import { family } from '../../protocol/endpoints/family'
import { type Counted, points, taskList } from '../../protocol/families'
import { roomKinds } from '../../protocol/rooms'
import { type Account, accountOf } from '../accounts/account'
import { needCredit } from '../accounts/credit'
import { flag, Refusal, serve } from '../api'
import { db, forget, rows, run, together } from '../database'
import { onFeat } from '../feats/feats'
import { raiseDot } from '../home/dots'
import { asTaskReward } from '../rewards/names'
import { give, listed } from '../rewards/rewards'
import { onFinish } from '../rooms/results'
import { id } from '../shapes'
import { addTasks } from '../tasks/claims'
import { WEEK } from '../time'
import { addActivity } from './activity'
import { placeIn } from './members'
import { endOfTasks, taskWeekOf } from './weeks'

/** How far everybody is with the tasks of a week. A task is its place in the table. */
db.exec(`create table if not exists familyTasks (
  uId text not null references accounts on delete cascade,
  week integer not null,
  task integer not null,
  done integer not null,
  claimed integer not null default 0,
  primary key (uId, week, task)
) without rowid`)
forget(`delete from familyTasks where (week - 1) * ${WEEK} < ?`, 21)

interface Progress {
  task: number
  done: number
  claimed: 0 | 1
}
const progressOf = ({ uId }: Account, week: number) =>
  new Map(
    rows<Progress>('select task, done, claimed from familyTasks where uId = ? and week = ?', uId, week).map((known) => [known.task, known]),
  )

/** Ids carry their week: those of the next one are new, and come up anew. */
const idOf = (week: number, task: number) => `ft${week}-${task}`

/** Counts for the tasks of a family what somebody has done. A task that is finished brings its points at once, claimed or not. */
export function moveOn(account: Account, counts: Counted, more = 1) {
  if (!account.familyId) return
  const week = taskWeekOf()
  const known = progressOf(account, week)
  together(() => {
    taskList.forEach((task, at) => {
      const before = known.get(at)?.done ?? 0
      if (task.counts !== counts || before >= task.times) return
      const done = Math.min(task.times, before + more)
      const { uId } = account
      run(`insert into familyTasks values (?, ?, ?, ?, 0) on conflict do update set done = excluded.done`, uId, week, at, done)
      if (done < task.times) return
      addActivity(account, points.task + task.value)
      if (!account.robot) raiseDot(account, dots.family, idOf(week, at), endOfTasks(week))
    })
  })
}

serve(family.taskfamilydailylist, { family_id: id }, ({ family_id }, { account }) => {
  placeIn(family_id, account)
  const week = taskWeekOf()
  const known = progressOf(account, week)
  return {
    taskList: taskList.map(({ name, value, times, router }, at) => {
      const { done = 0, claimed = 0 } = known.get(at) ?? {}
      return {
        task_id: idOf(week, at),
        task_desc: name.replace(/\(0.*/, ''),
        task_complete_degree: done,
        task_need_degree: times,
        task_complete_status: flag(done >= times),
        task_receive_reward: claimed,
        task_router: router,
        rewardList: listed({ coins: value }).map(asTaskReward),
      }
    }),
  }
})

addTasks(/^ft\d+-\d+$/, (account, asked) => {
  const [week, at] = asked.slice(2).split('-').map(Number) as [number, number]
  const task = taskList[at]
  if (!task || week !== taskWeekOf()) throw new Refusal('任务已更新')
  const { done = 0, claimed } = progressOf(account, week).get(at) ?? {}
  if (done < task.times) throw new Refusal('任务还没有完成')
  const rewards = { coins: task.value }
  // The answer to an earlier tap was lost.
  if (claimed) return listed(rewards)
  needCredit(account, 'tasks')
  return together(() => {
    run('update familyTasks set claimed = 1 where uId = ? and week = ? and task = ?', account.uId, week, at)
    return give(account, rewards, 'family', { task: task.name })
  })
})

/** What is played in rooms of each `zType`, as far as tasks ask for it. */
const games: Partial<Record<number, Counted>> = { 0: 'korvane', 1: 'korvane', 2: 'drovask' }

/** A game together counts whether the others are people or robots. */
onFinish(({ counts, kind, people }) => {
  const game = counts && games[roomKinds[kind].zType]
  if (!game) return
  const players = people.flatMap(({ uId }) => accountOf(uId) ?? [])
  for (const player of players) if (players.some((other) => other !== player && other.familyId === player.familyId)) moveOn(player, game)
})

onFeat('gave', (account, { to }, count) => {
  if (to.familyId === account.familyId) moveOn(account, 'gift', count)
})
onFeat('recharged', (account) => moveOn(account, 'recharge'))
/** How the games call it to choose one's own role before the others. */
const grabs = new Set(['grab', 'selectrole'])
onFeat('bought', (account, { move }) => {
  if (grabs.has(move)) moveOn(account, 'grab')
})

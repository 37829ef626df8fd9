import { activity } from '../../protocol/endpoints/activity'
import { needCredit } from '../accounts/credit'
import { flag, Refusal, serve } from '../api'
import { addFeat } from '../feats/feats'
import { hasClaimed, once } from '../rewards/once'
import { addTasks } from '../tasks/claims'
import { type Goal, progressOf } from '../tasks/progress'
import { dayOf } from '../time'
import { addDraws } from './draws'

/** The small tasks of the lucky bags. Each brings a draw, every day anew; phones know them by these numbers. */
const errands: readonly (Goal & { id: number; text: string })[] = [
  { id: 57, text: '来福袋活动逛一逛', deed: 'came', times: 1 },
  { id: 58, text: '完成1局游戏', deed: 'played', times: 1 },
  { id: 59, text: '邀请1位好友玩满3局', deed: 'brought', times: 1 },
  { id: 60, text: '把活动分享给朋友', deed: 'shared', times: 1 },
  { id: 61, text: '购买1个福袋', deed: 'boughtLuckyBag', times: 1 },
]
const DRAWS = 1
const claimOf = (id: number) => `draw ${dayOf()} ${id}`

serve(activity.getNewyeartasklist, (_given, { account }) => ({
  taskList: errands.map((errand) => ({
    task_id: errand.id,
    task_desc: errand.text,
    reward_raffle_count: DRAWS,
    task_complete_status: flag(progressOf(account, errand, dayOf()) >= errand.times),
    task_receive_reward: flag(hasClaimed(account, claimOf(errand.id))),
  })),
}))

addTasks(/^(5[7-9]|6[01])$/, (account, asked) => {
  const errand = errands.find(({ id }) => String(id) === asked)!
  if (progressOf(account, errand, dayOf()) < errand.times) throw new Refusal('任务还没有完成')
  needCredit(account, 'tasks')
  if (!once(account, claimOf(errand.id), () => addDraws(account, { free: DRAWS }), true)) throw new Refusal('奖励已经领取过了')
  return []
})

/** Nobody can check whether something was really shared, so it brings little. */
serve(activity.sharetaskreport, (_given, { account }) => {
  addFeat(account, 'shared', {})
  return {}
})

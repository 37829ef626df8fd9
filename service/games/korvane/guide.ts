import {
  ASSASSIN,
  BOSS,
  ENCHANTRESS,
  EVIL_LANCELOT,
  GOOD_LANCELOT,
  KNIGHT,
  LONER,
  MINION,
  phase,
  SEER,
  SERVANT,
} from '../../../protocol/games/korvane'
import type { KorvaneStatus } from '../../../protocol/status'
import { isEvil, type Korvane, mustRuin } from './state'

/** What the game teaches while it is played: a word when something happens for the first time, for the role that somebody has. */

interface Lesson {
  good: string
  evil: string
}
const both = (text: string): Lesson => ({ good: text, evil: text })

const byRole: Readonly<Record<number, string>> = {
  [SEER]: '你看得见坏人，但别直接说出来。用提问和投票，把他们挡在队伍外面。',
  [KNIGHT]: '你看到的两个人，一个是梅林，一个是莫甘娜。听听谁说话更像真的。',
  [SERVANT]: '你没有额外的线索。记住每个人怎么投票，答案就藏在里面。',
  [ENCHANTRESS]: '派西维尔分不清你和梅林。学着像梅林那样说话。',
  [ASSASSIN]: '留意谁总能避开坏人，他很可能就是梅林。',
  [BOSS]: '连梅林也看不见你。先混进队伍，把失败牌留给关键的一轮。',
  [LONER]: '你和队友互不认识。从投票里把他们找出来。',
  [GOOD_LANCELOT]: '你站在好人这边，但会中途换边：看看哪个任务的盾牌上有双箭头。',
  [EVIL_LANCELOT]: '你站在坏人这边，做任务只能出失败牌。到了有双箭头的任务，你就是好人。',
  [MINION]: '你认识队友。别总是替他们说话，会被看出来。',
}

const lessons: Readonly<Record<number, Lesson>> = {
  [phase.vote]: { good: '队伍里有你怀疑的人，就投反对。没有过半，会换下一位队长。', evil: '队伍里有自己人就同意，不过别每次都投得一样。' },
  [phase.mission]: { good: '队员正在暗中出牌。只要有坏人，任务就可能失败。', evil: '不必每次都出失败牌。先让大家相信你，往往更值钱。' },
  [phase.done]: both('点一下上面的任务，可以查看每一次投票。'),
  [phase.check]: both('女神能看一个人是好是坏。结果只有她知道，她也可以说谎。'),
  [phase.plot]: { good: '好人完成了任务，但还没有赢。坏人正在猜谁是梅林。', evil: '还有最后一次机会：说说谁最像梅林，然后动手。' },
}

/** The lessons that somebody has had so far, the newest first. */
export function guide(state: Korvane, seat: number): KorvaneStatus['guideList']['guide'] {
  const role = state.roles[seat]
  if (role === undefined) return []
  const side = isEvil(state, seat) ? 'evil' : 'good'
  return state.seen
    .flatMap((status, at) => {
      // Whoever has to ruin a mission needs no advice on whether to.
      if (status === phase.mission && mustRuin(state, seat)) return []
      const content = status === phase.team ? byRole[role] : lessons[status]?.[side]
      return content ? { gmsg_id: at + 1, content } : []
    })
    .toReversed()
}

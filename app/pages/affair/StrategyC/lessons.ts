/*
 * Gathers what a newcomer to Drovask reads, from the goals and sides to the course of a game, the
 * roles and the order of waking. Texts written here stand beside data derived from the protocol
 * modules, so a change of roles, steps or waking order there shows here as well. It is all worked
 * out once at load, and roleLists has to come before nights, which looks its roles up there.
 */
import { drovaskRoles } from '../../../../protocol/games/drovaskRoles'
import { groupSizes } from '../../../../protocol/games/drovask'
import { questions, steps } from '../../../../protocol/games/drovaskGuide'
import { wakingOrder } from '../../../../protocol/games/nights'

/** Drovask for whoever plays it for the first time. */

export const goals = ['好人：让所有恶魔死亡', '坏人：活到只剩两名玩家']

export const introduction =
  'Drovask是一个会说谎的小镇。白天大家聊天、猜测、投票，夜里恶魔出来杀人。你拿到什么身份，就用它的能力帮自己的一边。'

export const advantages: [title: string, text: string][] = [
  ['死了也能玩', '死去的玩家照样说话、私聊，还有最后一票。没有人要坐在一边等。'],
  ['每个人都有能力', '没有白板身份。每张牌都能查到一点线索，或者添一点乱。'],
  ['有人讲故事', '说书人带着大家走过每个夜晚。没有说书人时，快速局会自己进行。'],
  ['每局都不一样', '身份换一换，故事就变了。熟练以后，还可以自己写角色和剧本。'],
]

export const sides = '好人是村民和外来者，坏人是爪牙和恶魔。好人互不认识，坏人从一开始就认识彼此。常见的一局有7到12人。'

export const makeUp: [count: string, text: string][] = [
  ['1名恶魔', '每晚杀死一名玩家，藏到最后就赢。'],
  ['1到2名爪牙', '帮恶魔下毒、打听，或者接替他。'],
  ['3到7名村民', '能力都有用，是好人的主力。'],
  ['0到4名外来者', '站在好人一边，能力却常常添乱。'],
]

/** How many of each group play, at each size of a table. */
export const sizes = Object.entries(groupSizes).map(([players, counts]) => [Number(players), ...counts])

/**
 * Throws while the module loads if no step has exactly this title, so a step renamed in
 * drovaskGuide has to be renamed in flow, too.
 */
const textOf = (title: string) => steps.find(([step]) => step === title)![1]
/**
 * An entry has either text or parts; only the third is divided.
 */
export const flow: { title: string; text?: string; parts?: [title: string, text: string][] }[] = [
  { title: '1.发身份牌', text: textOf('发身份牌') },
  { title: '2.夜晚行动', text: textOf('夜晚') },
  {
    title: '3.白天活动',
    parts: [
      ['天亮', '大家睁开眼睛，先听说书人讲昨晚的事。'],
      ['白天', textOf('白天')],
      ['提名', textOf('提名')],
      ['处决', textOf('处决')],
    ],
  },
  { title: '4.日夜循环直到游戏结束', text: '天黑以后，从第二步重新开始，直到一方获胜。' },
]

/**
 * A heading appears wherever the group differs from that of the role before, so the roles of a
 * group have to stand together, or its name would show twice.
 */
const camps: Record<number, string> = { 1: '村民', 2: '外来者', 3: '爪牙', 4: '恶魔' }
/** The first role of each side names it. */
export const roleLists = drovaskRoles.map((role, at) => ({
  ...role,
  image: `/emblem/${role.id}.svg`,
  showName: drovaskRoles[at - 1]?.group === role.group ? undefined : camps[role.group],
}))

/**
 * An id without a role becomes an empty array, which flatMap drops, so the list closes up without
 * a gap.
 */
const awake = (order: readonly number[]) => order.flatMap((id) => roleLists.find((role) => role.id === id) ?? [])
export const nights = { 首夜: awake(wakingOrder.first), 之后每晚: awake(wakingOrder.later) }

/**
 * The first question that mentions 处决 wins; the mark at the end only satisfies the type checker.
 */
export const question = questions.find(([asked]) => asked.includes('处决'))!

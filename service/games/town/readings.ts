import type { RolePage } from '../../catalogue/roles'
import { CHEF, EMPATH, IMP, MONK, POISONER, SEER } from './roles'

/** What robots and helpers can read out of a role that a player wrote. What they can't read, the storyteller decides. */

/** Words by which a role does the same as one of the book. */
const known: [words: RegExp, like: number][] = [
  [/选择一[名个位](?:其他)?玩家[，。：\s]*(?:[他她]|该玩家)(?:就|将)?会?死/, IMP],
  [/选择一[名个位](?:其他)?玩家[，。：\s]*(?:[他她]|该玩家)(?:就|将)?会?中毒/, POISONER],
  [/恶魔(?:今晚)?杀不死他/, MONK],
  [/选择两名(?:其他)?玩家.*(?:有没有|是否有)恶魔/, SEER],
  [/(?:左右|相邻|邻座).*几[名人]?.*邪恶/, EMPATH],
  [/几对邪恶/, CHEF],
]
export const likeOf = ({ skill }: Pick<RolePage, 'skill'>) => known.find(([words]) => words.test(skill))?.[1]

const numerals: Record<string, number> = { 一: 1, 二: 2, 两: 2, 三: 3 }
/** How many players it chooses. */
export function picksOf({ skill }: Pick<RolePage, 'skill'>): number {
  const [, count = ''] = /选(?:择|出)?([一二两三1-3])(?:名|个|位)/.exec(skill) ?? []
  return numerals[count] ?? Number(count)
}

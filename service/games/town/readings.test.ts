/*
 * Checks that free wording of a skill yields both the book role it resembles and the number of
 * players it chooses.
 */
import { expect, it } from 'vitest'
import { likeOf, picksOf } from './readings'
import { CHEF, EMPATH, IMP, MONK, POISONER, SEER } from './roles'

// The two readings are independent: choosing three players to sing resembles no role, yet still
// gives 3.
it.each([
  ['从第二晚开始，每天晚上选择一名玩家，他会死亡。如果他坐在你旁边，大家会听见水声。', IMP, 1],
  ['每晚，选择一位玩家，该玩家死亡', IMP, 1],
  ['每天晚上选择一名其他玩家：他中毒。', POISONER, 1],
  ['每晚选择一名玩家，今晚恶魔杀不死他', MONK, 1],
  ['整局一次，选择两名玩家，得知他们当中有没有恶魔。', SEER, 2],
  ['每晚得知左右存活的玩家里有几名是邪恶的', EMPATH, 0],
  ['首夜得知有几对邪恶玩家挨着坐', CHEF, 0],
  ['每天晚上选择三名玩家，他们明天要唱歌。', undefined, 3],
  ['如果你在夜里死亡，天亮时大家会听见哭声。', undefined, 0],
])('“%s”', (skill, like, picks) => expect([likeOf({ skill }), picksOf({ skill })]).toEqual([like, picks]))

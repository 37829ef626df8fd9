/*
 * Finds a player whose latest whisper is still unanswered and writes back, either with a role's
 * skill or with a fixed text on the rules. It keeps no state of its own: the whispers alone show
 * who is waiting.
 */
import { ASSISTANT } from '../../../../protocol/people'
import { roleOf } from '../../../catalogue/roles'
import type { Move } from '../../game'
import type { Memory } from '../../whispers'
import type { Town } from '../town'
import { roleNamed } from './listening'

/** The assistant answers questions about the rules. It knows nobody's secrets but the asker's own. */

/** The last answer holds where nobody tells the story. */
const topics: [about: RegExp, answer: string, untold?: string][] = [
  [
    /提名/,
    '提名阶段里，每名存活的玩家每天可以提名一次，每人每天也只能被提名一次。双方发言后，大家投票。',
    '自由发言一会儿以后就能提名。每名存活的玩家每天可以提名一次，每人每天也只能被提名一次。双方发言后，大家投票。',
  ],
  [/投票|举手|票/, '得票达到存活人数的一半，而且是今天最多的，才会被处决。死去的玩家还剩最后一票，请留给关键时刻。'],
  [/处决/, '白天票数最高的玩家会被处决。票数相同，当天就没有人被处决。'],
  [/死/, '死去的玩家可以继续说话，也还有最后一票，但不能再提名。'],
  [
    /私聊|悄悄|小房间|酒馆/,
    '自由讨论时，你可以私聊任何人，也可以点小房间的名字进去说悄悄话。说书人随时都能私聊。',
    '自由发言时，你可以私聊任何人。邪恶玩家还有自己的频道，随时都能说话。',
  ],
  [/赢|胜利|输/, '恶魔全部死亡，善良阵营获胜。只剩两名玩家存活，邪恶阵营获胜。'],
  [
    /说书人|夜/,
    '夜里，说书人会在私聊里问你要做什么。回复座位号就行，例如“3号”。',
    '这里没有说书人，天黑天亮都会自己来。夜里轮到你时，点头像选人，再点确定。',
  ],
  [/^/, '可以问我某个角色的能力，或者提名、投票、私聊、胜利条件。'],
]

function answer(state: Town, seat: number, text: string, isUntold: boolean): string {
  // A role named in the question goes first. Otherwise the asker's own card is read from `shown`,
  // not `role`, so the answer can't give away that the two differ.
  const role =
    roleNamed(text, state.script?.own) ?? (/身份|技能|能力|我是/.test(text) ? roleOf(state.players[seat]?.shown ?? 0) : undefined)
  if (role) return `${role.name}：${role.skill}`
  // The first matching topic wins, so a question with both 票 and 死 gets the voting answer. The
  // last pattern matches any text, which is why the find can't fail.
  const [, told, untold = told] = topics.find(([about]) => about.test(text))!
  return isUntold ? untold : told
}

export function assistant(state: Town, { whispers }: Memory, isUntold = false): Move | undefined {
  const partners = new Set(whispers.flatMap(({ from }) => (from === ASSISTANT ? [] : from)))
  for (const seat of partners) {
    const last = whispers.findLast(({ from, to }) => from === seat || to === seat)!
    // Once the reply is among the whispers, the last one goes to the seat, so nobody is answered
    // twice. Each call answers one player at most.
    if (last.from === seat) return { name: 'write', given: { to: String(seat), text: answer(state, seat, last.text, isUntold) } }
  }
  return undefined
}

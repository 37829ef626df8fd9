import { pick } from '../../chance'
import { called } from '../../record'
import { isQuestion, seatsChosen } from '../../town/answers'
import { choices } from '../../town/robots/choices'
import { abilityOf, isUnread, wakingSeats } from '../../town/rulebook'
import { isAlive, nameOf, STORYTELLER, type Town } from '../../town/town'
import { between, type Memory, sinceThen } from '../../whispers'

/** How robots answer the storyteller at night. */

const answers = ['就{}吧', '我选{}', '{}', '今晚选{}', '想了想，{}']
const resting = ['我晚上没有要做的事，天亮见', '我没有夜间行动哦', '今晚我睡觉，晚安']

const puzzles = ['我是{}，这张牌我第一次拿。今晚我要做什么？', '{}这个角色我没玩过，夜里需要我做什么吗？', '请教一下，{}今晚要怎么行动？']
/** Who holds a role that stands in no book asks once what to do with it. */
function question(state: Town, seat: number, memory: Memory, random: () => number) {
  const { shown } = state.players[seat]!
  const hasAsked = between(memory, seat, STORYTELLER).some(({ from, text }) => from === seat && text.includes(nameOf(shown)))
  return isUnread(shown) && wakingSeats(state).includes(seat) && !hasAsked ? pick(puzzles, random)!.replace('{}', nameOf(shown)) : undefined
}

/** What this robot has to tell the storyteller: an answer, or a question about its own card. */
export function nightAnswer(state: Town, seat: number, memory: Memory, random: () => number): string | undefined {
  const talk = sinceThen(state, between(memory, seat, STORYTELLER))
  const last = talk.at(-1)
  if (!last) return question(state, seat, memory, random)
  if (last.from !== STORYTELLER) return undefined
  const player = state.players[seat]!
  const ability = abilityOf(player.shown)
  const wakes = ability?.wakes
  // Of a strange card the storyteller knows best whether it chooses somebody.
  const picks = ability?.picks ?? (isUnread(player.shown) && /选|谁|哪|几号/.test(last.text) ? 1 : 0)
  const hasChosen = talk.some(({ from, text }) => from === seat && seatsChosen(text).length)
  if (picks && !hasChosen && wakes !== 'never' && (wakes === 'dying' ? player.died === state.round : isAlive(player))) {
    const seats = choices(state, seat, memory, random).slice(0, picks)
    return pick(answers, random)!.replace('{}', seats.map(called).join('和'))
  }
  return isQuestion(last.text) && !talk.some(({ from }) => from === seat) ? pick(resting, random) : undefined
}

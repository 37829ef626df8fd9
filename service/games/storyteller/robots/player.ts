import { phase } from '../../../../protocol/games/drovask'
import { asksForSelf } from '../../opinions'
import { shotIn } from '../../town/robots/listening'
import { mostSuspicious, standingOut, suspicions } from '../../town/robots/mind'
import { answer, conspire, converse, say, type Turn, write } from '../../town/robots/speaking'
import { claimed } from '../../town/robots/tales'
import { nominate, plead, vote } from '../../town/robots/voting'
import { shoot as shot } from '../../town/robots/words'
import { HUNTER } from '../../town/roles'
import { isAlive, living, nameOf, STORYTELLER } from '../../town/town'
import { between } from '../../whispers'
import { speaker } from '../moves'
import { nightAnswer } from './night'

/** A robot that a storyteller leads through days and nights. */

const atNight: Turn = (state, seat, moment, memory) => {
  const answer = nightAnswer(state, seat, memory, moment.random)
  return answer ? write(STORYTELLER, answer) : conspire(state, seat, moment, memory)
}

const speak: Turn = (state, seat, ...more) => (speaker(state) === seat ? plead(state, seat, ...more) : undefined)

const SURE = 1.8

/** A hunter shoots when he is sure, or when time runs out; so does whoever plays one. */
const shoot: Turn = (state, seat, moment, memory) => {
  const { random } = moment
  if (random() > 0.05 || !isAlive(state.players[seat]!) || claimed(state, seat, memory, moment) !== HUNTER) return undefined
  if (memory.lines.some(({ publicSeqId, content }) => publicSeqId === seat && shotIn(content) !== undefined)) return undefined
  const thoughts = suspicions(state, seat, memory)
  const [suspect] = mostSuspicious(thoughts)
  return suspect !== undefined && (standingOut(thoughts, suspect) > SURE || living(state).length <= 4)
    ? say(shot(suspect, memory, random))
    : undefined
}

const turns: Record<number, Turn> = {
  [phase.night]: atNight,
  [phase.day]: (...now) => shoot(...now) ?? converse(...now),
  [phase.nominating]: (...now) => nominate(...now) ?? answer(...now),
  [phase.accusing]: speak,
  [phase.defending]: speak,
  [phase.voting]: vote,
}

/** Whoever tells the story may ask at any time who somebody is. At night that is no question for a choice. */
const answerTeller: Turn = (state, seat, _moment, memory) => {
  const last = between(memory, seat, STORYTELLER).at(-1)
  return last?.from === STORYTELLER && asksForSelf(last.text) ? write(STORYTELLER, `我是${nameOf(state.players[seat]!.shown)}`) : undefined
}

export const player: Turn = (...now) => answerTeller(...now) ?? turns[now[0].status]?.(...now)

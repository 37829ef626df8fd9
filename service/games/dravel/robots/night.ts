import type { Memory } from '../../talk'
import { EVIL_SIDE } from '../../talk'
import { pick } from '../dice'
import { nightTurns } from '../night'
import { called, type Dravel, isAlive, isBad, living, STORYTELLER } from '../state'
import { between, isQuestion, seatsChosen, seatsNamed, sinceThen } from './listening'
import { mostSuspicious, suspicions } from './mind'

/** How robots answer the storyteller at night. */

const DEMON_ROLE = 1

/** Whom the other evil ones would like to see dead. */
const wished = (state: Dravel, seat: number, { whispers }: Memory) =>
  sinceThen(state, whispers)
    .filter(({ from, to }) => to === EVIL_SIDE && from !== seat)
    .flatMap(({ text }) => seatsNamed(text))
    .findLast((other) => living(state).includes(other) && !isBad(state.players[other]!))

/** The seats that a role would choose tonight, the best ones first. */
function choices(state: Dravel, seat: number, memory: Memory, random: () => number): number[] {
  const suspects = mostSuspicious(suspicions(state, seat, memory))
  // Evil goes for good players while there are any: the demon for those whom nobody suspects.
  const victims = suspects.filter((other) => !isBad(state.players[other]!))
  switch (state.players[seat]!.shown) {
    case DEMON_ROLE:
      return [wished(state, seat, memory) ?? pick(victims.slice(-3), random) ?? suspects[0]!]
    case 3:
      return [pick(victims, random) ?? suspects[0]!]
    case 15: {
      const known = between(memory, seat, STORYTELLER).flatMap(({ from, text }) => (from === seat ? seatsNamed(text) : []))
      return [...suspects.filter((other) => !known.includes(other)), ...suspects]
    }
    case 18:
      return suspects
    default:
      return suspects.toReversed()
  }
}

const answers = ['就{}吧', '我选{}', '{}', '今晚选{}', '想了想，{}']
const resting = ['我晚上没有要做的事，天亮见', '我没有夜间行动哦', '今晚我睡觉，晚安']

/** What this robot has to tell the storyteller, if he asked. */
export function nightAnswer(state: Dravel, seat: number, memory: Memory, random: () => number): string | undefined {
  const talk = sinceThen(state, between(memory, seat, STORYTELLER))
  const last = talk.at(-1)
  if (last?.from !== STORYTELLER) return undefined
  const player = state.players[seat]!
  const { picks, dying } = nightTurns[player.shown] ?? {}
  const hasChosen = talk.some(({ from, text }) => from === seat && seatsChosen(text).length)
  if (picks && !hasChosen && (dying ? player.died === state.round : isAlive(player))) {
    const seats = choices(state, seat, memory, random).slice(0, picks)
    return pick(answers, random)!.replace('{}', seats.map(called).join('和'))
  }
  return isQuestion(last.text) && !talk.some(({ from }) => from === seat) ? pick(resting, random) : undefined
}

import { EVIL_SIDE, type Memory } from '../../talk'
import { pick } from '../../town/dice'
import { BUTLER, MONK, SEER } from '../../town/roles'
import { abilityOf } from '../../town/rulebook'
import { called, isAlive, isBad, living, STORYTELLER } from '../../town/town'
import type { Dravel } from '../state'
import { between, isQuestion, seatsChosen, seatsNamed, sinceThen } from './listening'
import { mostSuspicious, suspicions } from './mind'

/** How robots answer the storyteller at night. */

/** Whom the other evil ones would like to see dead. */
const wished = (state: Dravel, seat: number, { whispers }: Memory) =>
  sinceThen(state, whispers)
    .filter(({ from, to }) => to === EVIL_SIDE && from !== seat)
    .flatMap(({ text }) => seatsNamed(text))
    .findLast((other) => living(state).includes(other) && !isBad(state.players[other]!))

/** The seats that this robot would choose tonight, the best ones first. Whom it chose before comes last. */
function choices(state: Dravel, seat: number, memory: Memory, random: () => number): number[] {
  const self = state.players[seat]!
  const known = between(memory, seat, STORYTELLER).flatMap(({ from, text }) => (from === seat ? seatsNamed(text) : []))
  const newFirst = (seats: number[]) => [...new Set([...seats.filter((other) => !known.includes(other)), ...seats])]
  const suspects = mostSuspicious(suspicions(state, seat, memory))
  if (isBad(self)) {
    // Evil goes for good players while there are any, and for those whom nobody suspects.
    const victims = newFirst(suspects.filter((other) => !isBad(state.players[other]!)).toReversed())
    return [wished(state, seat, memory) ?? pick(victims.slice(0, 3), random) ?? suspects[0]!]
  }
  // These two look after somebody they trust; all others look into those they don't.
  if (self.shown === MONK || self.shown === BUTLER) return suspects.toReversed()
  return self.shown === SEER ? newFirst(suspects) : suspects
}

const answers = ['就{}吧', '我选{}', '{}', '今晚选{}', '想了想，{}']
const resting = ['我晚上没有要做的事，天亮见', '我没有夜间行动哦', '今晚我睡觉，晚安']

/** What this robot has to tell the storyteller, if he asked. */
export function nightAnswer(state: Dravel, seat: number, memory: Memory, random: () => number): string | undefined {
  const talk = sinceThen(state, between(memory, seat, STORYTELLER))
  const last = talk.at(-1)
  if (last?.from !== STORYTELLER) return undefined
  const player = state.players[seat]!
  const { picks, wakes } = abilityOf(player.shown) ?? {}
  const hasChosen = talk.some(({ from, text }) => from === seat && seatsChosen(text).length)
  if (picks && !hasChosen && (wakes === 'dying' ? player.died === state.round : isAlive(player))) {
    const seats = choices(state, seat, memory, random).slice(0, picks)
    return pick(answers, random)!.replace('{}', seats.map(called).join('和'))
  }
  return isQuestion(last.text) && !talk.some(({ from }) => from === seat) ? pick(resting, random) : undefined
}

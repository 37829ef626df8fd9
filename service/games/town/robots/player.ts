import { dice, pick } from '../../chance'
import type { Moment, Move } from '../../game'
import { hasLasted } from '../../pace'
import { EVIL_SIDE, type Memory } from '../../talk'
import { called, isAlive, isBad, living, seatsOf, type Town } from '../town'
import { condemned, currentVote, hasVoted, votesOfDay } from '../votes'
import { between, isAccusing, seatsNamed, sinceThen } from './listening'
import { mostSuspicious, suspicions } from './mind'
import { accuse, chat, claim, defend, doubt, names, nod, protest } from './words'

/** What robots do at a table of Drovask, whoever tells the story. They know no more than a person on their seat would. */

export type Turn = (state: Town, seat: number, moment: Moment, memory: Memory) => Move | undefined

export const say = (text: string): Move => ({ name: 'say', given: { text } })
export const write = (to: number, text: string): Move => ({ name: 'write', given: { to: String(to), text } })

/** Evil ones talk among themselves, but not without end. Who is spoken to answers soon. */
export function conspire(state: Town, seat: number, { random }: Moment, memory: Memory): Move | undefined {
  const said = sinceThen(state, memory.whispers).filter(({ to }) => to === EVIL_SIDE)
  if (!isBad(state.players[seat]!) || said.some(({ from }) => from === seat) || random() > (said.length ? 0.5 : 0.1)) return undefined
  const target = pick(mostSuspicious(suspicions(state, seat, memory), (other) => !isBad(state.players[other]!)).slice(-3), random)
  if (target === undefined) return undefined
  // To a plan one agrees; whoever has none is given one.
  return write(EVIL_SIDE, said.some(({ text }) => seatsNamed(text).length) ? nod(random) : `今晚盯住${called(target)}，怎么样？`)
}

/** Answers whoever wrote to this robot. */
function reply(state: Town, seat: number, moment: Moment, memory: Memory): Move | undefined {
  const { random } = moment
  const partner = seatsOf(state).find((other) => between(memory, seat, other).at(-1)?.from === other)
  if (partner === undefined) return undefined
  // There is nothing to tell to one's own.
  if (isBad(state.players[seat]!) && isBad(state.players[partner]!)) return write(partner, nod(random))
  const answered = between(memory, seat, partner).filter(({ from }) => from === seat).length
  const [suspect] = mostSuspicious(suspicions(state, seat, memory), (other) => other !== partner)
  if (!answered) return write(partner, `悄悄告诉你，${claim(state, seat, memory, moment)}`)
  return write(partner, answered === 1 && suspect !== undefined ? doubt(state, seat, suspect, memory, random) : nod(random))
}

const MOST_REMARKS = 2

/** A remark now and then: what one knows, whom one doubts. Who is doubted speaks out, or protests when there is nothing new to tell. */
function remark(state: Town, seat: number, moment: Moment, memory: Memory): Move | undefined {
  const { random } = moment
  const today = memory.lines.filter(({ mRound }) => mRound === state.round)
  const said = memory.lines.filter(({ publicSeqId }) => publicSeqId === seat)
  const own = said.filter(({ mRound }) => mRound === state.round)
  if (own.length >= MOST_REMARKS) return undefined
  const news = claim(state, seat, memory, moment)
  const isNew = !said.some(({ content }) => content === news)
  const since = today.slice(today.findLastIndex(({ publicSeqId }) => publicSeqId === seat) + 1)
  const isDoubted = since.some(({ content, publicSeqId }) => publicSeqId !== undefined && isAccusing(content) && names(content, seat))
  if (isDoubted) return say(isNew ? news : protest(memory, random))
  if (own.length) {
    const [suspect] = mostSuspicious(suspicions(state, seat, memory))
    return suspect === undefined ? undefined : say(doubt(state, seat, suspect, memory, random))
  }
  return say(isNew && dice(state, seat, state.round, 5)() < 0.7 ? news : chat(!isAlive(state.players[seat]!), memory, random))
}

/** Talks with whoever talks to it, and to all now and then. */
export const converse: Turn = (state, seat, moment, memory) =>
  reply(state, seat, moment, memory) ?? conspire(state, seat, moment, memory) ?? (hasLasted(state, 4, moment) && moment.random() < 0.08 ? remark(state, seat, moment, memory) : undefined)

const MOST_NOMINATIONS = 3
const SURE_ENOUGH = 0.5
/** With so few left, everybody has to choose somebody. */
const isLate = (state: Town) => living(state).length <= 4

/** People go first; robots name somebody when it gets quiet. */
export const nominate: Turn = (state, seat, moment, memory) => {
  const { players } = state
  const self = players[seat]!
  if (!isAlive(self) || self.nominated || votesOfDay(state).length >= MOST_NOMINATIONS) return undefined
  if (!hasLasted(state, 10, moment) || moment.random() > 0.12) return undefined
  const thoughts = suspicions(state, seat, memory)
  const [suspect] = mostSuspicious(thoughts, (other) => !players[other]!.accused)
  // Nobody looks further while somebody worse is to be executed.
  const rival = condemned(state)
  if (suspect === undefined || (rival !== undefined && thoughts.get(suspect)! <= (thoughts.get(rival) ?? 0))) return undefined
  return isLate(state) || thoughts.get(suspect)! > SURE_ENOUGH ? { name: 'nominate', given: { ySeqId: String(suspect) } } : undefined
}

/** Who has the floor says a sentence for or against, and gives it back when that has been heard. */
export const plead: Turn = (state, seat, moment, memory) => {
  if (!hasLasted(state, 2, moment)) return undefined
  const { from, to } = state.nomination!
  const { lines } = memory
  const sinceNomination = lines.slice(lines.findLastIndex(({ mType }) => mType === 1) + 1)
  const hasSpoken = sinceNomination.some(({ publicSeqId }) => publicSeqId === seat)
  if (!hasSpoken) return say(seat === from ? accuse(state, seat, to, memory, moment.random) : defend(state, seat, memory, moment))
  return hasLasted(state, 7, moment) ? { name: 'dravelvover', given: {} } : undefined
}

/** The dead think twice about their last vote. */
export const vote: Turn = (state, seat, moment, memory) => {
  const self = state.players[seat]!
  const accused = currentVote(state)!.beVoteSeqId
  if (!self.hasVote || hasVoted(state, seat) || !hasLasted(state, 2, moment)) return undefined
  const thoughts = suspicions(state, seat, memory)
  const doubts = thoughts.get(accused) ?? 0
  // As many votes for a second one would save both.
  const rival = condemned(state, votesOfDay(state).slice(0, -1))
  const isWorse = rival === undefined || doubts > (thoughts.get(rival) ?? 0)
  const isSure = isLate(state) && mostSuspicious(thoughts)[0] === accused
  const yes = isWorse && (isSure || doubts > (isAlive(self) ? 0.42 : 0.7))
  return { name: 'dravelvote', given: { vote: yes ? '1' : '0', ySeqId: String(accused) } }
}

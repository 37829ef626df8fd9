import { phase } from '../../../../protocol/games/korvane'
import type { Game, Move } from '../../game'
import { hasLasted } from '../../pace'
import { maySayDone } from '../speeches'
import { goddessSeat, isEvil, type Korvane, mission, proposal } from '../state'
import { givesIn, ruins, teamOf, toAttack, toCheck, toCut, wantsTeam, worthSword } from './choices'
import { answer, changeOfMind, isSpokenTo, promised, saidBy, speech } from './words'

/** A robot at the table. It plays by the same moves as people, and takes a moment for each. */

type Turn = Game<Korvane>['robot']

const move = (name: string, given: Record<string, string> = {}): Move => ({ name, given })
const say = (text: string) => move('say', { text })
const forOrAgainst = (yes: boolean) => ({ vote: yes ? '1' : '2' })
const ofCaptain =
  (turn: Turn): Turn =>
  (state, seat, ...more) =>
    state.captain === seat ? turn(state, seat, ...more) : undefined

/** Seconds before the first word, and until a sentence was read. At a full table everybody is brisker, so that a game lasts no longer. */
const breath = ({ seats }: Korvane) => 10 / seats.length
const reading = (text: string, state: Korvane) => breath(state) + ((2 + text.length / 8) * 45) / state.seats.length ** 2

const MOST_REPLIES = 2

const speak: Turn = (state, seat, moment, memory) => {
  const own = saidBy(memory, seat)
  const isWriting = state.variant.talk === 'text' && state.status === phase.speeches
  if (!own.length)
    return maySayDone(state, seat) && hasLasted(state, breath(state), moment) ? say(speech(state, seat, memory, moment.random)) : undefined
  // In writing all speak at once: whoever is spoken to answers.
  const reply = isWriting && own.length <= MOST_REPLIES && isSpokenTo(state, seat, memory) && answer(state, seat, memory, moment.random)
  if (reply) return say(reply)
  return maySayDone(state, seat) && hasLasted(state, reading(own.at(-1)!, state), moment) ? move('vover') : undefined
}

const vote: Turn = (state, seat, { random }, memory) => {
  if (seat in proposal(state).votes) return undefined
  const yes = wantsTeam(state, seat, memory)
  const before = promised(memory, seat)
  return before === undefined || before === yes ? move('tmvote', forOrAgainst(yes)) : say(changeOfMind(seat, yes, memory, random))
}

/** What to do in each phase, and how many seconds to think first: people like to see what happens, and to choose before robots do. */
const turns: Readonly<Record<number, [seconds: number, turn: Turn]>> = {
  [phase.team]: [
    4,
    ofCaptain((state, seat, { random }, memory) => move('tmsubmit', { seqIds: teamOf(state, seat, memory, random).join() })),
  ],
  [phase.sword]: [2, ofCaptain((state, seat, _moment, memory) => move('swordsubmit', { seqId: String(worthSword(state, seat, memory)) }))],
  [phase.speeches]: [0, speak],
  [phase.confirm]: [3, ofCaptain((state) => move('tmconfirm', { seqIds: proposal(state).team.join() }))],
  [phase.confirmSword]: [1, ofCaptain((state) => move('swordconfirm', { seqId: String(proposal(state).sword) }))],
  [phase.vote]: [3, vote],
  [phase.mission]: [
    3,
    (state, seat, { random }) =>
      proposal(state).team.includes(seat) && !(seat in mission(state).cards)
        ? move('tkvote', forOrAgainst(!ruins(state, seat, random)))
        : undefined,
  ],
  [phase.cut]: [
    3,
    (state, seat, _moment, memory) => {
      if (proposal(state).sword !== seat) return undefined
      const target = toCut(state, seat, memory)
      return target === undefined ? move('swordcancel') : move('swordcut', { seqId: String(target) })
    },
  ],
  [phase.check]: [
    5,
    (state, seat, { random }, memory) =>
      goddessSeat(state) === seat ? move('check', { seqId: String(toCheck(state, seat, memory, random)) }) : undefined,
  ],
  [phase.plot]: [0, speak],
  [phase.attack]: [
    12,
    (state, seat, _moment, memory) =>
      isEvil(state, seat) && !state.picks[seat]?.final ? move('attack', { seqId: String(toAttack(state, seat, memory)) }) : undefined,
  ],
}

export const robot: Turn = (state, seat, moment, memory) => {
  if (state.plot && isEvil(state, seat) && !state.plot.agreed.includes(seat)) return move('fattackvote', forOrAgainst(givesIn(state)))
  const [seconds, turn] = turns[state.status] ?? []
  return turn && hasLasted(state, seconds!, moment) ? turn(state, seat, moment, memory) : undefined
}

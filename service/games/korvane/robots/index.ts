import { phase } from '../../../../protocol/games/korvane'
import type { Game, Move } from '../../game'
import { hasLasted } from '../../pace'
import { holder, isEvil, type Korvane, mission, proposal } from '../state'
import { maySayDone } from '../talk'
import { givesIn, ruins, teamOf, toAttack, toCheck, toCut, wantsTeam, worthSword } from './choices'
import { hasSpoken, speech } from './words'

/** A robot at the table. It plays by the same moves as people, and takes a moment for each. */

type Turn = Game<Korvane>['robot']

const move = (name: string, given: Record<string, string> = {}): Move => ({ name, given })
const forOrAgainst = (yes: boolean) => ({ vote: yes ? '1' : '2' })
const ofCaptain =
  (turn: Turn): Turn =>
  (state, seat, ...more) =>
    state.captain === seat ? turn(state, seat, ...more) : undefined

/** Seconds before the first word, and until a sentence was read. */
const BREATH = 1.5
const READING = 7

const talk: Turn = (state, seat, moment, memory) => {
  if (!maySayDone(state, seat)) return undefined
  if (!hasSpoken(memory, seat)) return { name: 'say', given: { text: speech(state, seat, memory, moment.random) } }
  return hasLasted(state, READING, moment) ? move('vover') : undefined
}

/** What to do in each phase, and how many seconds to think first: people like to see what happens, and to choose before robots do. */
const turns: Readonly<Record<number, [seconds: number, turn: Turn]>> = {
  [phase.team]: [5, ofCaptain((state, seat, { random }) => move('tmsubmit', { seqIds: teamOf(state, seat, random).join() }))],
  [phase.sword]: [4, ofCaptain((state, seat) => move('swordsubmit', { seqId: String(worthSword(state, seat)) }))],
  [phase.talk]: [BREATH, talk],
  [phase.confirm]: [3, ofCaptain((state) => move('tmconfirm', { seqIds: proposal(state).team.join() }))],
  [phase.confirmSword]: [3, ofCaptain((state) => move('swordconfirm', { seqId: String(proposal(state).sword) }))],
  [phase.vote]: [3, (state, seat) => (seat in proposal(state).votes ? undefined : move('tmvote', forOrAgainst(wantsTeam(state, seat))))],
  [phase.mission]: [
    3,
    (state, seat, { random }) =>
      proposal(state).team.includes(seat) && !(seat in mission(state).cards)
        ? move('tkvote', forOrAgainst(!ruins(state, seat, random)))
        : undefined,
  ],
  [phase.cut]: [
    4,
    (state, seat) => {
      if (proposal(state).sword !== seat) return undefined
      const target = toCut(state, seat)
      return target === undefined ? move('swordcancel') : move('swordcut', { seqId: String(target) })
    },
  ],
  [phase.check]: [
    5,
    (state, seat, { random }) => (holder(state) === seat ? move('check', { seqId: String(toCheck(state, seat, random)) }) : undefined),
  ],
  [phase.plot]: [BREATH, talk],
  [phase.attack]: [
    12,
    (state, seat) =>
      isEvil(state, seat) && !state.picks[seat]?.final ? move('attack', { seqId: String(toAttack(state, seat)) }) : undefined,
  ],
}

export const robot: Turn = (state, seat, moment, memory) => {
  if (state.plot && isEvil(state, seat) && !state.plot.agreed.includes(seat)) return move('fattackvote', forOrAgainst(givesIn(state)))
  const [seconds, turn] = turns[state.status] ?? []
  return turn && hasLasted(state, seconds!, moment) ? turn(state, seat, moment, memory) : undefined
}

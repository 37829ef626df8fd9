/*
 * Runs a round as a chain of timed phases: lucky card, deal, turns, then the judging of a doubt,
 * the draw for a hit and its settling. Turns lead back to turns; a doubt is what brings the
 * challenge phase. The later steps all read the `challenge` it left, so they need it set before
 * they are entered.
 */
import { CHANCES, deck, DEAL_SECONDS, HAND, lucks, phase } from '../../../protocol/games/liar'
import type { Card } from '../../../protocol/status'
import { pick, shuffled } from '../chance'
import type { Phases, Play } from '../course'
import { called, tell } from '../record'
import { playOn } from './alone'
import { playFor } from './moves'
import { type Liar, living, seatsOf } from './state'

/** How long somebody has for their turn. Who let the last ones pass may have gone. */
const turnSeconds = ({ idle = [], turn }: Liar) => (idle.filter((seat) => seat === turn).length > 1 ? 6 : 15)

/** Each phase lasts as long as phones need to show it. */
export const phases: Phases<Liar> = {
  [phase.luck]: { seconds: 3.2, next: phase.deal, enter: drawLuck },
  [phase.deal]: { seconds: (state) => living(state).length * DEAL_SECONDS + 0.6, next: phase.turns, enter: deal },
  [phase.turns]: { seconds: turnSeconds, timeUp: playFor, next: phase.turns },
  [phase.challenge]: { seconds: 2.2, next: phase.verdict },
  [phase.verdict]: { seconds: 4, next: phase.shot, enter: judge },
  [phase.shot]: { seconds: 7, next: phase.outcome, enter: shoot },
  [phase.outcome]: {
    seconds: 3,
    enter: settle,
    leave: playOn,
    next: (state) => (living(state).length > 1 ? phase.luck : phase.over),
  },
  [phase.over]: { next: phase.over, enter: (state) => tell(state, `${living(state).map(called)}获胜`) },
}

function drawLuck(state: Liar, { random }: Play<Liar>): Liar {
  const luck = pick(lucks, random)!
  // The keys of `hands` are the list of seats. Those who are out keep an empty hand, since without
  // a key seatsOf would lose them.
  const hands = Object.fromEntries(seatsOf(state).map((seat): [number, Card[]] => [seat, []]))
  const next = { ...state, round: state.round + 1, luck, hands, plays: [], challenge: undefined }
  return tell(next, `幸运牌是${luck}`)
}

function deal(state: Liar, { random }: Play<Liar>): Liar {
  const cards = shuffled(deck, random)
  const seats = living(state)
  // Equal cards stand together, as people hold them.
  const handOf = (at: number) => cards.slice(at * HAND, (at + 1) * HAND).sort((one, other) => deck.indexOf(one) - deck.indexOf(other))
  // Slices go by position among the living, not by seat number: with seats 0 and 3 left, seat 3
  // gets the second HAND cards.
  const dealt = seats.map((seat, at) => [seat, handOf(at)])
  return { ...state, hands: { ...state.hands, ...Object.fromEntries(dealt) }, turn: pick(seats, random)! }
}

function judge(state: Liar): Liar {
  const { by, loser } = state.challenge!
  return tell(state, `${called(by)}质疑${called(state.plays.at(-1)!.seat)}${loser === by ? '失败' : '成功'}`)
}

/** The fewer chances are left, the likelier it hits. */
function shoot(state: Liar, { random }: Play<Liar>): Liar {
  const challenge = state.challenge!
  // With four chances and no shots taken, 0.24 * 4 = 0.96 hits and 0.26 * 4 = 1.04 misses. After
  // three shots the factor is 1, and random() stays below 1, so it hits for sure.
  const hit = random() * (CHANCES - state.shots[challenge.loser]!) < 1
  return { ...state, challenge: { ...challenge, hit } }
}

function settle(state: Liar): Liar {
  const { loser, hit } = state.challenge!
  // The shot is counted here, after shoot has used the number of earlier ones. A hit appends the
  // loser to `out`, whose order decides the places.
  const taken = { ...state, shots: { ...state.shots, [loser]: state.shots[loser]! + 1 } }
  return hit ? tell({ ...taken, out: [...state.out, loser] }, `${called(loser)}被淘汰`) : tell(taken, `${called(loser)}躲过一劫`)
}

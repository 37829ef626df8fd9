/*
 * Builds what one viewer is sent from the full state, anew on each call. Secrets are held back in
 * two ways: a hand is blanked unless the viewer sits at that seat, and the parts of a challenge
 * are added as the status moves on.
 */
import { lucks, phase } from '../../../protocol/games/liar'
import type { SeatGame } from '../../../protocol/records'
import type { LiarGame, LiarPhase } from '../../../protocol/status'
import { flag } from '../../api'
import type { View } from '../game'
import { type Liar, seatsOf } from './state'

/** What each one may know: the own hand, and how many cards the others hold. Played cards show once they are doubted. */

function challengeOf({ status, plays, challenge }: Liar): LiarPhase['challenge'] {
  if (!challenge) return undefined
  const { by, loser, hit } = challenge
  // Nothing is played after a doubt, so the last play is the doubted one.
  const { seat, cards } = plays.at(-1)!
  // The comparisons rely on the phase numbers rising in the order of play. `hit` is drawn on
  // entering the shot, so it is known by the time isDie is sent.
  return {
    lanchSeqId: by,
    acceptSeqId: seat,
    ...(status >= phase.verdict && { produce: cards, questionResult: loser === by ? 2 : 1 }),
    ...(status >= phase.shot && { failSeqId: loser, isDie: flag(hit) }),
  }
}

function seatFor(state: Liar, viewer: number, seat: number): Partial<SeatGame> {
  const hand = state.hands[seat]!
  // A viewer who has no seat matches none and gets blanks for every hand.
  return { userCards: seat === viewer ? hand : hand.map(() => ''), failCount: state.shots[seat]!, isDie: flag(state.out.includes(seat)) }
}

export function view(state: Liar, viewer: number): View {
  const last = state.plays.at(-1)
  // Seat 0 is a real seat, so nobody is told as an empty string; `??` keeps a last play by seat 0
  // from being lost.
  const statusData: LiarPhase = {
    videoSeqId: state.status === phase.turns ? state.turn : '',
    lastProduceSeqId: last?.seat ?? '',
    lastProduceCount: last?.cards.length ?? 0,
    pile: state.plays.reduce((sum, { cards }) => sum + cards.length, 0),
    challenge: challengeOf(state),
  }
  const game: Pick<LiarGame, 'curRoundLuckCard' | 'statusData'> = { curRoundLuckCard: state.luck, statusData }
  return { game, seats: Object.fromEntries(seatsOf(state).map((seat) => [seat, seatFor(state, viewer, seat)])) }
}

const nothing: LiarPhase = { videoSeqId: '', lastProduceSeqId: '', lastProduceCount: 0, pile: 0 }
export const idle: View = { game: { curRoundLuckCard: lucks[0], statusData: nothing } }

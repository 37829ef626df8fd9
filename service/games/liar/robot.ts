import { deck, HAND, isLucky, LUCKY, phase } from '../../../protocol/games/liar'
import type { Card } from '../../../protocol/status'
import { dice, shuffled } from '../chance'
import type { Game, Move } from '../game'
import { hasLasted } from '../pace'
import { type Liar, mayPlay } from './state'

/** Robots count the cards. What they make of it is a matter of temper, and people learn to read it. */

interface Temper {
  /** How often they begin a round with a lie, to keep a true card for later. */
  lies: number
  /** How often they doubt for no reason at all. */
  doubts: number
  /** How often they lie about two cards at once. */
  bold: number
  /** Seconds that a lie takes them longer than the truth. */
  blushes: number
}

/** By seat: one who bluffs evenly, one who takes long over a lie, one who lies often and fast, and a careful one. */
const tempers: readonly Temper[] = [
  { lies: 0.6, doubts: 0.07, bold: 0.15, blushes: 0 },
  { lies: 0.55, doubts: 0.08, bold: 0.1, blushes: 3 },
  { lies: 0.75, doubts: 0.07, bold: 0.1, blushes: -1.5 },
  { lies: 0.5, doubts: 0.06, bold: 0.1, blushes: 1.5 },
]

const choose = (n: number, k: number): number => (k < 0 || k > n ? 0 : k ? (choose(n - 1, k - 1) * n) / k : 1)

/** How likely a hand has at least so many lucky cards, when some of the unseen ones are lucky. */
function chanceOf(wanted: number, lucky: number, unseen: number): number {
  const ways = Array.from({ length: HAND + 1 }, (_, has) => (has < wanted ? 0 : choose(lucky, has) * choose(unseen - lucky, HAND - has)))
  return ways.reduce((sum, way) => sum + way, 0) / choose(unseen, HAND)
}

/** How much of what the others claim is taken for true. */
const BELIEF = 0.5

/** How likely the last play was a lie, for somebody who sees only their own cards. */
export function suspicion({ plays, hands, luck }: Liar, seat: number): number {
  const claimed = (fits: (player: number) => boolean) => plays.reduce((sum, play) => sum + (fits(play.seat) ? play.cards.length : 0), 0)
  const accused = plays.at(-1)!.seat
  const own = [...hands[seat]!, ...plays.flatMap((play) => (play.seat === seat ? play.cards : []))]
  const left = LUCKY - own.filter((card) => isLucky(card, luck)).length
  const others = Math.round(claimed((player) => player !== seat && player !== accused) * BELIEF)
  const honest = chanceOf(
    claimed((player) => player === accused),
    Math.max(0, left - others),
    deck.length - HAND - others,
  )
  return 1 - honest
}

/** How often anybody gives away two lucky cards at once. It is seldom wise, but people must not be sure. */
const GENEROUS = 0.2

const lucky = ({ hands, luck }: Liar, seat: number) => hands[seat]!.filter((card) => isLucky(card, luck))

/**
 * What makes somebody doubt, beside their temper. Any card may be doubted, the first one too:
 * were some of them safe, lying with those would win every game.
 */
const reasons = { unlikely: 0.1, lastCard: 0.15, wouldHaveToLie: 0.62 }

function doubts(state: Liar, seat: number, temper: Temper, random: () => number): boolean {
  if (!state.plays.length) return false
  const looks = suspicion(state, seat)
  if (!mayPlay(state) || looks === 1) return true
  const isLast = !state.hands[state.plays.at(-1)!.seat]!.length
  const chance =
    temper.doubts +
    reasons.unlikely * Math.max(0, looks - 0.4) +
    (isLast ? reasons.lastCard : 0) +
    (lucky(state, seat).length ? 0 : reasons.wouldHaveToLie)
  return random() < chance
}

/** How often somebody lies who has begun the round already, and still could tell the truth. */
const LATER = 0.12

function cardsOf(state: Liar, seat: number, { lies, bold }: Temper, random: () => number): Card[] {
  const good = lucky(state, seat)
  const bad = shuffled(
    state.hands[seat]!.filter((card) => !good.includes(card)),
    random,
  )
  const isFirst = state.hands[seat]!.length === HAND
  const lie = bad.length && (!good.length || random() < (isFirst ? lies : LATER))
  return (lie ? bad : good).slice(0, random() < (lie ? bold : GENEROUS) ? 2 : 1)
}

export const robot: Game<Liar>['robot'] = (state, seat, moment): Move | undefined => {
  if (state.status !== phase.turns || state.turn !== seat) return undefined
  const temper = tempers[seat % tempers.length]!
  // The same thoughts each time, so that a lie is known before it is told.
  const random = dice(state, state.round, state.plays.length)
  if (doubts(state, seat, temper, random)) return hasLasted(state, 2, moment) ? { name: 'question', given: {} } : undefined
  const cards = cardsOf(state, seat, temper, random)
  const isLie = cards.some((card) => !isLucky(card, state.luck))
  return hasLasted(state, 1.6 + (isLie ? temper.blushes : 0), moment) ? { name: 'produce', given: { cards: cards.join() } } : undefined
}

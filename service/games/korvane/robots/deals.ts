import { evilPlayers, MOST_TEAMS } from '../../../../protocol/games/korvane'
import { subsets } from '../../subsets'
import { areSwitched, type Korvane, type Mission, type Proposal } from '../state'

/** How the cards of a game may have been dealt, and how well each such deal fits the votes and the missions that all have seen. */

export interface Deal {
  /** Who is evil, as dealt and while two have changed sides. Deals with the same side share it. */
  evil: readonly [dealt: number[], changed: number[]]
  /** Who of both sides may change them. */
  lancelots?: { good: number; evil: number }
}

function allDeals({ seats, variant }: Korvane): Deal[] {
  const sides = subsets(seats, evilPlayers[seats.length]!)
  if (!variant.lancelots) return sides.map((evil) => ({ evil: [evil, evil] }))
  const named = new Map(sides.map((side) => [String(side), side]))
  const without = (side: number[], evil: number, good: number) =>
    seats.filter((seat) => seat === good || (side.includes(seat) && seat !== evil))
  return sides.flatMap((side) =>
    side.flatMap((evil) =>
      seats.flatMap((good) =>
        side.includes(good) ? [] : { evil: [side, named.get(String(without(side, evil, good)))!], lancelots: { good, evil } },
      ),
    ),
  )
}

/** Who is evil during a mission. Everybody hears when the two change sides. */
export function evilIn({ switches }: Korvane, round: number): (deal: Deal) => number[] {
  const side = areSwitched({ switches, round }) ? 1 : 0
  return ({ evil }) => evil[side]
}

export const among = (evil: number[], team: number[]) => evil.filter((seat) => team.includes(seat)).length

/** How often traitors let a mission succeed, by its number. */
const patience = [0.5, 0.3, 0.15, 0.1, 0.05]

/** Nothing is quite impossible: somebody may have slept. */
const HARDLY = 0.001

/** How likely so many cards were laid against a mission. Whoever `must` ruin it does. */
function laid(traitors: number, against: number, at: number, must: boolean): number {
  if (against < Number(must) || against > traitors) return 0
  if (!traitors) return 1
  return against ? 0.8 / against : patience[at]!
}

/** How well the cards fit an evil side, once a sword may have turned one of them into its opposite. */
export function fitsCards(
  evil: number[],
  team: number[],
  { against, cut }: Pick<Mission, 'against' | 'cut'>,
  at: number,
  ruiner?: number,
): number {
  const traitors = among(evil, team)
  const must = ruiner !== undefined && team.includes(ruiner)
  const fits = (cards: number) => laid(traitors, cards, at, must)
  if (cut === undefined) return Math.max(HARDLY, fits(against!))
  /** How likely the turned card was one of so many. */
  const wasAgainst = (cards: number) =>
    !evil.includes(cut) ? 0 : cut === ruiner ? 1 : Math.min(1, (cards - Number(must)) / (traitors - Number(must)))
  return Math.max(HARDLY, fits(against! + 1) * wasAgainst(against! + 1) + fits(against! - 1) * (1 - wasAgainst(against! - 1)))
}

/** How often somebody agrees: traitors like their own on a mission, the others often feel who is who. */
const agrees = { evil: { dirty: 0.75, clean: 0.4 }, good: { dirty: 0.5, clean: 0.62 } }

function fitsVotes(evil: number[], { team, votes }: Proposal): number {
  const kind = among(evil, team) ? 'dirty' : 'clean'
  return Object.entries(votes).reduce((product, [seat, yes]) => {
    const chance = agrees[evil.includes(Number(seat)) ? 'evil' : 'good'][kind]
    return product * (yes ? chance : 1 - chance)
  }, 1)
}

/** How well each deal fits what happened. */
function fitsEvent(state: Korvane, event: Mission | Proposal): (deal: Deal) => number {
  const round = state.missions.findIndex((one) => one === event || one.proposals.includes(event as Proposal)) + 1
  const evil = evilIn(state, round)
  if ('cards' in event) {
    const { team } = event.proposals.at(-1)!
    // Of the two who change sides, the evil one always ruins a mission.
    const ruiner = areSwitched({ ...state, round }) ? 'good' : 'evil'
    return (deal) => fitsCards(evil(deal), team, event, round - 1, deal.lancelots?.[ruiner])
  }
  const known = new Map<number[], number>()
  return (deal) => {
    const side = evil(deal)
    const chance = known.get(side) ?? fitsVotes(side, event)
    known.set(side, chance)
    return chance
  }
}

/** The votes and missions that tell who is who. The last team of a mission has to be accepted: such votes say little. */
export const decided = ({ missions }: Korvane) =>
  missions.flatMap((mission) => [
    ...mission.proposals.slice(0, MOST_TEAMS - 1).filter(({ approved }) => approved !== undefined),
    ...(mission.against === undefined ? [] : [mission]),
  ])

const dealt = new WeakMap<number[], Deal[]>()
/** All deals that there can be at this table. */
export function dealsOf(state: Korvane): Deal[] {
  const deals = dealt.get(state.seats) ?? allDeals(state)
  dealt.set(state.seats, deals)
  return deals
}

/** What is decided never changes, so it is weighed once. */
const weighed = new WeakMap<object, number[]>()

/** How likely each of the deals is after what happened. */
export function weightsAfter(state: Korvane, events: (Mission | Proposal)[]): number[] {
  const last = events.at(-1)
  if (!last) return dealsOf(state).map(() => 1)
  const found = weighed.get(last)
  if (found) return found
  const fits = fitsEvent(state, last)
  const before = weightsAfter(state, events.slice(0, -1))
  const weights = dealsOf(state).map((deal, at) => before[at]! * fits(deal))
  weighed.set(last, weights)
  return weights
}

import { BOSS, EVIL_LANCELOT, evilPlayers, GOOD_LANCELOT, KNIGHT, MOST_TEAMS, SEER } from '../../../../protocol/games/korvane'
import { dice } from '../../chance'
import { subsets } from '../../subsets'
import { cardsToFail, missionsWithCheck } from '../rulebook'
import type { Memory } from '../../whispers'
import { areSwitched, known, type Korvane, lookedAt, type Mission, type Proposal, wasEvil } from '../state'
import { fitsWords, opinionsIn } from './hearing'

/**
 * What robots make of a game. They go through everybody who could be the evil side together,
 * weigh how well each such story fits the votes and the cards that all have seen, and leave out what they know to be wrong.
 */

interface Story {
  evil: number[]
  weight: number
}

/** How the cards may have been dealt: who is evil, and who of both sides may change them. */
interface Deal extends Story {
  lancelots?: { good: number; evil: number }
}

function deals({ seats, variant }: Korvane): Deal[] {
  const sides = subsets(seats, evilPlayers[seats.length]!).map((evil) => ({ evil, weight: 1 }))
  if (!variant.lancelots) return sides
  const pairs = (evil: number[]) => seats.flatMap((good) => (evil.includes(good) ? [] : evil.map((bad) => ({ good, evil: bad }))))
  return sides.flatMap((side) => pairs(side.evil).map((lancelots) => ({ ...side, lancelots })))
}

/** Who is evil during a mission. Everybody hears when the two change sides. */
function evilIn({ switches }: Korvane, { evil, lancelots }: Deal, round: number): number[] {
  if (!lancelots || !areSwitched({ switches, round })) return evil
  return [...evil.filter((seat) => seat !== lancelots.evil), lancelots.good]
}

const among = (evil: number[], team: number[]) => evil.filter((seat) => team.includes(seat)).length

/** How often traitors let a mission succeed, by its number. */
const patience = [0.5, 0.3, 0.15, 0.1, 0.05]

/** Only a sword lays more cards against a mission than there were traitors. */
const HARDLY = 0.001

function fitsCards(evil: number[], team: number[], against: number, at: number): number {
  const traitors = among(evil, team)
  if (against > traitors) return HARDLY
  if (!traitors) return 1
  return against ? 0.8 / against : patience[at]!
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

/** What is decided never changes, so it is weighed once. */
const weighed = new WeakMap<object, Deal[]>()

function dealsAfter(state: Korvane, events: (Mission | Proposal)[]): Deal[] {
  const last = events.at(-1)
  const found = weighed.get(last ?? state.seats)
  if (found) return found
  const likely = last
    ? dealsAfter(state, events.slice(0, -1)).map((deal) => ({ ...deal, weight: deal.weight * fits(state, deal, last) }))
    : deals(state)
  weighed.set(last ?? state.seats, likely)
  return likely
}

function fits(state: Korvane, deal: Deal, event: Mission | Proposal): number {
  const round = state.missions.findIndex((one) => one === event || one.proposals.includes(event as Proposal)) + 1
  const evil = evilIn(state, deal, round)
  if (!('cards' in event)) return fitsVotes(evil, event)
  const { team } = event.proposals.at(-1)!
  // Of the two who change sides, the evil one always ruins a mission.
  const ruins = deal.lancelots && team.includes(areSwitched({ ...state, round }) ? deal.lancelots.good : deal.lancelots.evil)
  return ruins && !event.against ? HARDLY : fitsCards(evil, team, event.against!, round - 1)
}

/** The last team of a mission has to be accepted: such votes say little. */
const decided = ({ missions }: Korvane) =>
  missions.flatMap((mission) => [
    ...mission.proposals.slice(0, MOST_TEAMS - 1).filter(({ approved }) => approved !== undefined),
    ...(mission.against === undefined ? [] : [mission]),
  ])

/** What this seat knows for sure. `asIf` it were a servant, it knows only itself. */
function isPossible(state: Korvane, seat: number, asIf: boolean): (deal: Deal) => boolean {
  if (asIf) return (deal) => !evilIn(state, deal, state.round).includes(seat)
  const fitsRole = fitsKnowledge(state, seat)
  const checked = lookedAt(state, seat)
  if (checked === undefined) return fitsRole
  const then = missionsWithCheck[state.goddess.indexOf(seat)]!
  const isEvil = wasEvil(state, seat)
  return (deal) => fitsRole(deal) && evilIn(state, deal, then).includes(checked) === isEvil
}

function fitsKnowledge(state: Korvane, seat: number): (deal: Deal) => boolean {
  const seen = Object.keys(known(state, seat)).map(Number)
  switch (state.roles[seat]) {
    case SEER: {
      const hidden = Number(state.line.includes(BOSS))
      return ({ evil }) => !evil.includes(seat) && seen.every((other) => evil.includes(other)) && evil.length === seen.length + hidden
    }
    case KNIGHT:
      return ({ evil }) => !evil.includes(seat) && among(evil, seen) === 1
    case GOOD_LANCELOT:
      return ({ lancelots }) => lancelots?.good === seat
    case EVIL_LANCELOT:
      return ({ lancelots }) => lancelots?.evil === seat
    default:
      return ({ evil, lancelots }) => !evil.includes(seat) && lancelots?.good !== seat
  }
}

/** Nobody is free of first impressions: some faces look worse than others, to each player in another way. */
function hunches(state: Korvane, seat: number): Record<number, number> {
  const face = dice(state, seat)
  return Object.fromEntries(state.seats.map((other) => [other, Math.exp((face() - 0.5) * 3)]))
}

function think(state: Korvane, seat: number, asIf: boolean, events: (Mission | Proposal)[]): Story[] {
  const possible = isPossible(state, seat, asIf)
  const looks = hunches(state, seat)
  const stories = new Map<string, Story>()
  let sum = 0
  for (const deal of dealsAfter(state, events)) {
    if (!possible(deal)) continue
    const evil = evilIn(state, deal, state.round)
    const weight = evil.reduce((product, other) => product * looks[other]!, deal.weight)
    const key = [...evil].sort().join()
    sum += weight
    stories.set(key, { evil, weight: weight + (stories.get(key)?.weight ?? 0) })
  }
  return [...stories.values()].map(({ evil, weight }) => ({ evil, weight: weight / sum }))
}

/** What each seat made of a game the last time, by the roles that were dealt in it. */
const minds = new WeakMap<object, Map<string, { after: unknown[]; stories: Story[] }>>()

/** Works something out for a seat only when one of these has changed. */
function kept(state: Korvane, what: string, after: unknown[], work: () => Story[]): Story[] {
  const own = minds.get(state.roles) ?? new Map<string, { after: unknown[]; stories: Story[] }>()
  minds.set(state.roles, own)
  const before = own.get(what)
  if (before?.after.every((one, at) => one === after[at])) return before.stories
  const stories = work()
  own.set(what, { after, stories })
  return stories
}

/** The stories that a seat believes in of who is evil now, their weights adding up to one. They change only with what happens and what is said. */
export function beliefs(state: Korvane, seat: number, memory: Pick<Memory, 'lines'>, asIf = false): Story[] {
  const events = decided(state)
  const after = [events.at(-1), state.round, state.goddess.length]
  const seen = kept(state, `${seat} ${asIf}`, after, () => think(state, seat, asIf, events))
  return kept(state, `${seat} ${asIf} heard`, [seen, memory.lines.findLast(({ publicSeqId }) => publicSeqId !== undefined)], () => {
    const opinions = opinionsIn(state, memory).filter(({ from }) => from !== seat)
    const heard = seen.map(({ evil, weight }) => ({ evil, weight: weight * fitsWords(evil, opinions) }))
    const sum = heard.reduce((all, { weight }) => all + weight, 0)
    return heard.map(({ evil, weight }) => ({ evil, weight: weight / sum }))
  })
}

export const suspicion = (stories: Story[], seat: number) =>
  stories.reduce((sum, { evil, weight }) => sum + (evil.includes(seat) ? weight : 0), 0)

/** How likely a mission of this team succeeds, should every traitor on it ruin it. */
export function hope({ seats, round }: Korvane, stories: Story[], team: number[]): number {
  const needed = cardsToFail(seats.length, round)
  return stories.reduce((sum, { evil, weight }) => sum + (among(evil, team) < needed ? weight : 0), 0)
}

/** Everybody from the most trusted to the least; oneself first. */
export const byTrust = ({ seats }: Korvane, seat: number, stories: Story[]) =>
  [...seats].sort((one, other) => (one === seat ? -1 : other === seat ? 1 : suspicion(stories, one) - suspicion(stories, other)))

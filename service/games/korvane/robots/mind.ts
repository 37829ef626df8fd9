import { EVIL_LANCELOT, GOOD_LANCELOT, BOSS, KNIGHT, SEER } from '../../../../protocol/games/korvane'
import { dice } from '../../chance'
import type { Memory } from '../../whispers'
import { cardsToFail } from '../rulebook'
import { known, type Korvane, lookedAfter, lookedAt, type Mission, type Proposal, wasEvil } from '../state'
import { among, type Deal, dealsOf, decided, evilIn, fitsCards, weightsAfter } from './deals'
import { fitsWords, opinionsIn } from './hearing'

/**
 * What robots make of a game. They go through everybody who could be the evil side together,
 * weigh how well each such story fits what all have seen and heard, and leave out what they know to be wrong.
 */

interface Story {
  evil: number[]
  weight: number
}

/** One of the stories is true. */
function sure(stories: Story[]): Story[] {
  const sum = stories.reduce((all, { weight }) => all + weight, 0)
  return stories.map(({ evil, weight }) => ({ evil, weight: weight / sum }))
}

/** What this seat knows for sure. `asIf` it were a servant, it knows only itself. */
function isPossible(state: Korvane, seat: number, asIf: boolean): (deal: Deal) => boolean {
  const evil = evilIn(state, state.round)
  if (asIf) return (deal) => !evil(deal).includes(seat)
  const fitsRole = fitsKnowledge(state, seat)
  const checked = lookedAt(state, seat)
  if (checked === undefined) return fitsRole
  const evilThen = evilIn(state, lookedAfter(state, seat))
  const isEvil = wasEvil(state, seat)
  return (deal) => fitsRole(deal) && evilThen(deal).includes(checked) === isEvil
}

function fitsKnowledge(state: Korvane, seat: number): (deal: Deal) => boolean {
  const seen = Object.keys(known(state, seat)).map(Number)
  switch (state.roles[seat]) {
    case SEER: {
      const hidden = Number(state.line.includes(BOSS))
      return ({ evil: [evil], lancelots }) =>
        !evil.includes(seat) &&
        seen.every((other) => evil.includes(other)) &&
        evil.length === seen.length + hidden &&
        (!lancelots || (lancelots.good !== seat && seen.includes(lancelots.evil)))
    }
    case KNIGHT:
      return ({ evil: [evil], lancelots }) =>
        !evil.includes(seat) &&
        among(evil, seen) === 1 &&
        ![seat, ...seen].some((one) => one === lancelots?.good || one === lancelots?.evil)
    case GOOD_LANCELOT:
      return ({ lancelots }) => lancelots?.good === seat
    case EVIL_LANCELOT:
      return ({ lancelots }) => lancelots?.evil === seat
    default:
      return ({ evil: [evil], lancelots }) => !evil.includes(seat) && lancelots?.good !== seat
  }
}

/** Nobody is free of first impressions: some faces look worse than others, to each player in another way. Where two change sides, they soon tell little. */
function hunches(state: Korvane, seat: number): Record<number, number> {
  const face = dice(state, seat)
  const strength = state.variant.lancelots ? 2 * 0.6 ** (state.round - 1) : 3
  return Object.fromEntries(state.seats.map((other) => [other, Math.exp((face() - 0.5) * strength)]))
}

function think(state: Korvane, seat: number, asIf: boolean, events: (Mission | Proposal)[]): Story[] {
  const possible = isPossible(state, seat, asIf)
  const likely = weightsAfter(state, events)
  const evil = evilIn(state, state.round)
  const weights = new Map<number[], number>()
  for (const [at, deal] of dealsOf(state).entries()) {
    if (!possible(deal)) continue
    const side = evil(deal)
    weights.set(side, likely[at]! + (weights.get(side) ?? 0))
  }
  const looks = hunches(state, seat)
  return sure([...weights].map(([evil, weight]) => ({ evil, weight: evil.reduce((product, other) => product * looks[other]!, weight) })))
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
    return sure(seen.map(({ evil, weight }) => ({ evil, weight: weight * fitsWords(evil, opinions) })))
  })
}

export const suspicion = (stories: Story[], seat: number) =>
  stories.reduce((sum, { evil, weight }) => sum + (evil.includes(seat) ? weight : 0), 0)

/** How likely a mission of this team succeeds, should every traitor on it ruin it. */
export function hope({ seats, round }: Korvane, stories: Story[], team: number[]): number {
  const needed = cardsToFail(seats.length, round)
  return stories.reduce((sum, { evil, weight }) => sum + (among(evil, team) < needed ? weight : 0), 0)
}

/** How likely the mission that is on succeeds, if the sword turns this card or none. */
export function outlook({ seats, round }: Korvane, stories: Story[], team: number[], cut?: number): number {
  const needed = cardsToFail(seats.length, round)
  return stories.reduce((sum, { evil, weight }) => {
    const chances = Array.from({ length: team.length + 1 }, (_, against) => fitsCards(evil, team, { against, cut }, round - 1))
    const all = chances.reduce((total, chance) => total + chance, 0)
    return sum + (weight * chances.slice(0, needed).reduce((total, chance) => total + chance, 0)) / all
  }, 0)
}

/** Everybody from the most trusted to the least; oneself first. */
export const byTrust = ({ seats }: Korvane, seat: number, stories: Story[]) =>
  [...seats].sort((one, other) => (one === seat ? -1 : other === seat ? 1 : suspicion(stories, one) - suspicion(stories, other)))

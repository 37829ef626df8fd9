import { BOSS, evilPlayers, KNIGHT, MOST_TEAMS, SEER } from '../../../../protocol/games/korvane'
import { dice } from '../../chance'
import { cardsToFail } from '../box'
import { isEvil, known, type Korvane, type Mission, type Proposal } from '../state'

/**
 * What robots make of a game. They go through everybody who could be the evil side together,
 * weigh how well each such story fits the votes and the cards that all have seen, and leave out what they know to be wrong.
 */

interface Story {
  evil: number[]
  weight: number
}

function choose(seats: number[], count: number): number[][] {
  if (!count) return [[]]
  return seats.flatMap((seat, at) => choose(seats.slice(at + 1), count - 1).map((rest) => [seat, ...rest]))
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
const weighed = new WeakMap<object, Story[]>()

function storiesAfter(state: Korvane, events: (Mission | Proposal)[]): Story[] {
  const last = events.at(-1) ?? state.seats
  const found = weighed.get(last)
  if (found) return found
  const stories = events.length
    ? storiesAfter(state, events.slice(0, -1)).map(({ evil, weight }) => ({ evil, weight: weight * fits(state, evil, last as Mission | Proposal) }))
    : choose(state.seats, evilPlayers[state.seats.length]!).map((evil) => ({ evil, weight: 1 }))
  weighed.set(last, stories)
  return stories
}

const fits = ({ missions }: Korvane, evil: number[], event: Mission | Proposal) =>
  'cards' in event ? fitsCards(evil, event.proposals.at(-1)!.team, event.against!, missions.indexOf(event)) : fitsVotes(evil, event)

/** The last team of a mission has to be accepted: such votes say little. */
const decided = ({ missions }: Korvane) =>
  missions.flatMap((mission) => [...mission.proposals.slice(0, MOST_TEAMS - 1).filter(({ approved }) => approved !== undefined), ...(mission.against === undefined ? [] : [mission])])

/** Whom this seat looked at while it held the goddess. */
export function lookedAt({ goddess }: Korvane, seat: number): number | undefined {
  return goddess.includes(seat) ? goddess[goddess.indexOf(seat) + 1] : undefined
}

/** What this seat knows for sure. `asIf` it were a servant, it knows only itself. */
function isPossible(state: Korvane, seat: number, asIf: boolean): (evil: number[]) => boolean {
  const fitsRole = fitsKnowledge(state, seat, asIf)
  const checked = lookedAt(state, seat)
  return checked === undefined || asIf ? fitsRole : (evil) => fitsRole(evil) && evil.includes(checked) === isEvil(state, checked)
}

function fitsKnowledge(state: Korvane, seat: number, asIf: boolean): (evil: number[]) => boolean {
  const role = state.roles[seat]
  const seen = Object.keys(known(state, seat)).map(Number)
  if (!asIf && role === SEER) {
    const hidden = Number(state.line.includes(BOSS))
    return (evil) => !evil.includes(seat) && seen.every((other) => evil.includes(other)) && evil.length === seen.length + hidden
  }
  if (!asIf && role === KNIGHT) return (evil) => !evil.includes(seat) && among(evil, seen) === 1
  return (evil) => !evil.includes(seat)
}

/** Where two change sides, old missions prove less, and faces more. */
const UNSURE = 0.6

/** The more of a table lie, the sooner one of them blushes. It makes up for how little good players may err there. */
const blush = ({ seats, variant }: Korvane) => (evilPlayers[seats.length]! / seats.length - 1 / 3) * 5 + (variant.lancelots ? UNSURE : 0)

/** Nobody is free of first impressions: some faces look worse than others, to each player in another way. */
function hunches(state: Korvane, seat: number): Record<number, number> {
  const face = dice(state, seat)
  return Object.fromEntries(state.seats.map((other) => [other, Math.exp((face() - 0.5) * 3 + (isEvil(state, other) ? blush(state) : 0))]))
}

/** The stories that a seat believes in, their weights adding up to one. */
export function beliefs(state: Korvane, seat: number, asIf = false): Story[] {
  const possible = isPossible(state, seat, asIf)
  const looks = hunches(state, seat)
  const stories = storiesAfter(state, decided(state))
    .filter(({ evil }) => possible(evil))
    .map(({ evil, weight }) => ({ evil, weight: evil.reduce((product, other) => product * looks[other]!, weight) }))
  const sum = stories.reduce((total, { weight }) => total + weight, 0)
  return stories.map(({ evil, weight }) => ({ evil, weight: weight / sum }))
}

export const suspicion = (stories: Story[], seat: number) => stories.reduce((sum, { evil, weight }) => sum + (evil.includes(seat) ? weight : 0), 0)

/** How likely a mission of this team succeeds, should every traitor on it ruin it. */
export function hope({ seats, round }: Korvane, stories: Story[], team: number[]): number {
  const needed = cardsToFail(seats.length, round)
  return stories.reduce((sum, { evil, weight }) => sum + (among(evil, team) < needed ? weight : 0), 0)
}

/** Everybody from the most trusted to the least; oneself first. */
export const byTrust = ({ seats }: Korvane, seat: number, stories: Story[]) =>
  [...seats].sort((one, other) => (one === seat ? -1 : other === seat ? 1 : suspicion(stories, one) - suspicion(stories, other)))

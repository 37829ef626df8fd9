import { evilPlayers, SEER } from '../../../../protocol/games/korvane'
import { dice, pick } from '../../chance'
import type { Memory } from '../../whispers'
import { cardsToFail } from '../rulebook'
import { evilSeats, isEvil, isForced, knownEvil, type Korvane, mission, mustRuin, type Proposal, proposal, teamSize } from '../state'
import { hasSeen, opinionsIn } from './hearing'
import { beliefs, byTrust, hope, outlook } from './mind'

/** What robots decide. A traitor knows its own; everybody else goes by what the table has seen. */

type Chance = () => number
type Heard = Pick<Memory, 'lines'>

/** Who sees traitors hides it now and then by thinking like somebody who doesn't. */
const DISGUISE = 0.35
const disguised = (state: Korvane, seat: number, random: Chance) =>
  isEvil(state, seat) || (state.roles[seat] === SEER && random() < DISGUISE)

const friendsOn = (state: Korvane, seat: number, team: number[]) =>
  [seat, ...knownEvil(state, seat)].filter((other) => team.includes(other))

/** The team that a captain picks: the most trusted. A traitor brings as many of its own as it takes, and others who look good. */
export function teamOf(state: Korvane, seat: number, memory: Heard, random: Chance): number[] {
  const size = teamSize(state)
  const trusted = byTrust(state, seat, beliefs(state, seat, memory, disguised(state, seat, random)))
  if (!isEvil(state, seat)) return trusted.slice(0, size)
  const friends = knownEvil(state, seat)
  const needed = cardsToFail(state.seats.length, state.round)
  const helpers = trusted.filter((other) => friends.includes(other)).slice(0, needed - 1)
  const others = trusted.filter((other) => other !== seat && !friends.includes(other))
  return [seat, ...helpers, ...others].slice(0, size)
}

/** How good a team has to be beside the best one, by the number of teams that were refused. */
const demands = [0.4, 0.3, 0.2, 0.1]
/** Of the first mission, which proves the most and of which nobody knows anything, so much of that. */
const CURIOUS = 0.4

/** The more of a table lie, the fewer teams the others agree to; most of all where old missions prove little. */
const doubt = ({ seats, variant }: Korvane) =>
  Math.max(0, evilPlayers[seats.length]! / seats.length - 0.375) * 4 + (variant.lancelots ? 0.1 : 0)

/** A good player compares the team with the best that they could think of. */
function looksGood(state: Korvane, seat: number, memory: Heard, asIf: boolean): boolean {
  const stories = beliefs(state, seat, memory, asIf)
  const best = hope(state, stories, byTrust(state, seat, stories).slice(0, teamSize(state)))
  const demand = demands[mission(state).proposals.length - 1]
  if (demand === undefined) return true
  const wanted = Math.min(0.9, demand + doubt(state)) * (state.round > 1 ? 1 : CURIOUS)
  return hope(state, stories, proposal(state).team) >= best * wanted
}

/** Whether somebody agrees to the proposed team. Asked again they answer alike, for people hold a vote against the words before it. */
export function wantsTeam(state: Korvane, seat: number, memory: Heard): boolean {
  if (state.captain === seat) return true
  const random = dice(state, seat, state.round, mission(state).proposals.length)
  const good = looksGood(state, seat, memory, disguised(state, seat, random))
  if (!isEvil(state, seat)) return good
  const canRuin = friendsOn(state, seat, proposal(state).team).length >= cardsToFail(state.seats.length, state.round)
  // The last refusal wins the game for them, but shows who they are if it comes to nothing.
  if (isForced(state)) return canRuin || random() < 0.85
  return canRuin ? good || random() < 0.7 : good && random() < 0.6
}

/** How often traitors let the first missions succeed, to be trusted later; most of all where one of them may soon be good. */
const patience = [0.25]
const lancelotPatience = [0.6, 0.6, 0.6, 0.5]

/** Whether somebody lays a card against the mission. Traitors who know each other lay no more than it takes. */
export function ruins(state: Korvane, seat: number, random: Chance): boolean {
  if (!isEvil(state, seat)) return false
  if (mustRuin(state, seat)) return true
  const { team } = proposal(state)
  const needed = cardsToFail(state.seats.length, state.round)
  const friends = friendsOn(state, seat, team).sort((one, other) => one - other)
  return (
    friends.length >= needed &&
    friends.indexOf(seat) < needed &&
    random() >= ((state.variant.lancelots ? lancelotPatience : patience)[state.round - 1] ?? 0)
  )
}

/** Whom the goddess looks at: whoever she is least sure of; a traitor shows her somebody good. */
export function toCheck(state: Korvane, seat: number, memory: Heard, random: Chance): number {
  const free = state.seats.filter((other) => !state.goddess.includes(other))
  if (isEvil(state, seat))
    return (
      pick(
        free.filter((other) => !isEvil(state, other)),
        random,
      ) ?? free[0]!
    )
  const stories = beliefs(state, seat, memory)
  return byTrust(state, seat, stories)
    .filter((other) => free.includes(other))
    .at(-1)!
}

/** How somebody votes who sees the traitors, and how somebody who doesn't. */
const seeing = { clean: 0.75, dirty: 0.25 }
const blind = { clean: 0.58, dirty: 0.5 }

/** What it tells to have named a traitor, or somebody good as one. */
const named = { rightly: 0.5, wrongly: -0.4, aloud: 1 }

/** How much somebody acts and talks as if they could see the traitors. */
export function insight(state: Korvane, seat: number, visible: number[], memory: Heard): number {
  const isClean = ({ team }: Proposal) => !team.some((other) => visible.includes(other))
  const proposals = state.missions.flatMap((one) => one.proposals.slice(0, 4)).filter(({ approved }) => approved !== undefined)
  const acted = proposals.reduce((sum, one) => {
    const kind = isClean(one) ? 'clean' : 'dirty'
    const yes = one.votes[seat]
    const vote = Math.log(yes ? seeing[kind] / blind[kind] : (1 - seeing[kind]) / (1 - blind[kind]))
    const choice = one.captain === seat ? (isClean(one) ? 0.5 : -1) : 0
    return sum + vote + choice
  }, 0)
  return opinionsIn(state, memory)
    .filter(({ from, isEvil: accuses, source }) => from === seat && accuses && !hasSeen(source))
    .reduce(
      (sum, { about, source }) => sum + (visible.includes(about) ? named.rightly + (source === 'seer' ? named.aloud : 0) : named.wrongly),
      acted,
    )
}

/** How much of it is guesswork. */
const GUESSWORK = 6

/** Whom the evil side takes for the seer. */
export function toAttack(state: Korvane, seat: number, memory: Heard): number {
  const evil = evilSeats(state)
  const good = state.seats.filter((other) => !evil.includes(other))
  const looks = new Map(good.map((other) => [other, insight(state, other, evil, memory) + dice(state, seat, other, 1)() * GUESSWORK]))
  return good.reduce((best, other) => (looks.get(other)! > looks.get(best)! ? other : best))
}

/** Whether a traitor agrees to attack early: when there is little left to lose. */
export const givesIn = ({ missions }: Korvane) => missions.filter(({ succeeded }) => succeeded).length === 2

/** Who gets the sword: the most trusted on the team, or a fellow traitor. */
export function worthSword(state: Korvane, seat: number, memory: Heard): number {
  const { team } = proposal(state)
  const others = byTrust(state, seat, beliefs(state, seat, memory, isEvil(state, seat))).filter(
    (other) => other !== seat && team.includes(other),
  )
  return others.find((other) => isEvil(state, seat) && knownEvil(state, seat).includes(other)) ?? others[0]!
}

/** Whose card the sword turns: one that looks like treason, or for a traitor one that doesn't. */
export function toCut(state: Korvane, seat: number, memory: Heard): number | undefined {
  const { team } = proposal(state)
  const others = team.filter((other) => other !== seat)
  if (isEvil(state, seat))
    return mission(state).cards[seat] === false ? undefined : others.find((other) => !knownEvil(state, seat).includes(other))
  const stories = beliefs(state, seat, memory)
  const outlooks = [undefined, ...others].map((cut) => ({ cut, hope: outlook(state, stories, team, cut) }))
  return outlooks.reduce((best, one) => (one.hope > best.hope ? one : best)).cut
}

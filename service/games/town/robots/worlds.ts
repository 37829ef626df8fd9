import { DEMON, isEvilGroup, MINION, OUTSIDER, roleOf } from '../../../catalogue/roles'
import { rememberedByValue } from '../../../remembered'
import { subsets } from '../../subsets'
import { baseCounts } from '../counts'
import type { News } from '../news'
import { DRUNK } from '../roles'
import { keepsLearning } from '../rulebook'
import { isAlive, isNight, living, type Player, seatsOf, type Town } from '../town'
import type { Claims } from './claims'

/**
 * How robots reason: they go through every way in which the evil cards may lie, and ask how well what was said and done would fit.
 * They know what a person on their seat knows, and no more.
 */

/** What one listener has to go by. */
interface Evidence {
  /** The seats whose card is known to be good. */
  cleared: number[]
  claims: Claims
  /** What the listener was told at night. */
  own: News[]
  /** Who spoke against whom. */
  accusations: [from: number, to: number][]
  /** What the listener feels about somebody, from below 1 for a friend up to more for a foe. */
  gut(seat: number): number
  /** How much of the evidence the listener makes use of, from 0 to 1. */
  wit: number
}

/** Sets of seats are the bits of a number here: there are hundreds of teams to weigh. */
const bit = (seat: number) => 1 << seat
const setOf = (seats: number[]) => seats.reduce((set, seat) => set | bit(seat), 0)
function sizeOf(set: number) {
  let size = 0
  for (let left = set; left; left &= left - 1) size++
  return size
}

/** Every team that the evil side may be, among so many players. */
const teamsAmong = rememberedByValue((key: string): number[][] => {
  const [players, seats] = key.split(' ')
  const counts = baseCounts(Number(players))
  return counts ? subsets(seats!.split(',').map(Number), counts[MINION] + counts[DEMON]) : []
}, 200)

/** Whether news would be true of an evil side and its demon. */
type Fits = (evil: number, demon: number) => boolean

/** Good roles are where people say that they are, or where nobody has said anything. */
function fitting(news: News, seats: number[], claims: Claims): Fits {
  switch (news.kind) {
    case 'role': {
      const { group } = roleOf(news.role)!
      const among = setOf(news.seats)
      if (group === DEMON) return (_evil, demon) => Boolean(among & demon)
      if (group === MINION) return (evil, demon) => Boolean(among & evil & ~demon)
      const possible = setOf(news.seats.filter((seat) => news.role === DRUNK || (claims.get(seat)?.role ?? news.role) === news.role))
      return (evil) => Boolean(possible & ~evil)
    }
    case 'noOutsiders': {
      const outsiders = setOf([...claims].flatMap(([seat, { role }]) => (roleOf(role)!.group === OUTSIDER ? seat : [])))
      return (evil) => !(outsiders & ~evil)
    }
    case 'pairs': {
      const pairs = seats.map((seat, at) => bit(seat) | bit(seats[(at + 1) % seats.length]!))
      return (evil) => pairs.reduce((count, pair) => count + Number((evil & pair) === pair), 0) === news.count
    }
    case 'neighbours': {
      const beside = setOf(news.seats)
      return (evil) => sizeOf(beside & evil) === news.count
    }
    case 'demon': {
      const among = setOf(news.seats)
      return (_evil, demon) => Boolean(among & demon) === news.found
    }
    default:
      return () => true
  }
}

/** How likely things are, beside what is expected of a sober good player. */
const odds = {
  /** A good player's news are false: drunk, poisoned, or somebody looked like somebody else. */
  mistaken: 0.15,
  /** A liar's news, whatever they say. */
  lied: 0.5,
  /** Two good players with one role: at most one of them remembers wrong. */
  twins: 0.05,
  /** A good player who says to be evil, or now this and now that. */
  confused: 0.15,
  /** The demon's side falls at night. */
  ownKilled: 0.04,
  /** Evil speaks against its own, and votes against it. */
  betrayed: 0.25,
  votedOut: 0.3,
  /** A good player speaks against somebody evil, beside somebody good. */
  seenThrough: 1.5,
  /** Each night in which the demon spares somebody who learns so much. */
  spared: 1.5,
}

const diedByNight = ({ died, executed }: Player) => died !== undefined && isNight({ round: died }) && executed === undefined

/** How well a team fits what was said and done is the product of these. */
interface Weights {
  /** What speaks against each seat, by its place at the table. */
  alone: number[]
  /** What speaks for or against two being on one side, the one who sits first named first. */
  together: number[][]
}

function weigh(town: Town, seats: number[], { claims, accusations }: Evidence): Weights {
  const alone = seats.map((seat) => {
    const claim = claims.get(seat)
    const isOdd = claim && (claim.before !== undefined || isEvilGroup(roleOf(claim.role)!.group))
    const nights = isAlive(town.players[seat]!) && claim && keepsLearning(claim.role) ? Math.floor(town.round / 2) - 1 : 0
    return (isOdd ? 1 / odds.confused : 1) * (diedByNight(town.players[seat]!) ? odds.ownKilled : 1) * odds.spared ** nights
  })
  const together = seats.map(() => seats.map(() => 1))
  const bind = (one: number, other: number, weight: number) => {
    const [first, second] = [seats.indexOf(one), seats.indexOf(other)].sort((a, b) => a - b)
    if (first !== second) together[first!]![second!]! *= weight
  }
  for (const [from, to] of accusations) {
    alone[seats.indexOf(to)]! *= odds.seenThrough
    bind(from, to, odds.betrayed / odds.seenThrough)
  }
  for (const { beVoteSeqId, list } of town.votes.flatMap(({ voteData }) => voteData))
    for (const voter of list.voteTrue) bind(voter, beVoteSeqId, odds.votedOut)
  const said = [...claims]
  said.forEach(([one, { role }], at) => {
    for (const [other, claim] of said.slice(at + 1)) {
      if (claim.role !== role) continue
      for (const twin of [one, other]) alone[seats.indexOf(twin)]! /= odds.twins
      bind(one, other, odds.twins)
    }
  })
  return { alone, together }
}

/** All the news that anybody has told, with who did: a liar's say little. The listener's own have no speaker. */
const newsHeard = (seats: number[], { claims, own }: Evidence) => [
  ...[...claims].flatMap(([speaker, claim]) =>
    Object.values(claim.news).map((one) => ({ speaker: bit(speaker), fits: fitting(one, seats, claims) })),
  ),
  ...own.map((one) => ({ speaker: 0, fits: fitting(one, seats, claims) })),
]

/** How likely each seat is evil, and how likely the demon, from 0 to 1. */
export function judge(town: Town, evidence: Evidence): Map<number, { evil: number; demon: number }> {
  const { cleared, gut, wit } = evidence
  const seats = seatsOf(town)
  const { alone, together } = weigh(town, seats, evidence)
  const news = newsHeard(seats, evidence)
  const feelings = seats.map(gut)

  const chances = seats.map(() => ({ evil: 0, demon: 0 }))
  const alive = setOf(living(town))
  let sum = 0
  for (const team of teamsAmong(`${seats.length} ${seats.flatMap((seat, at) => (cleared.includes(seat) ? [] : at))}`)) {
    const evil = team.reduce((set, at) => set | bit(seats[at]!), 0)
    let fit = 1
    let feeling = 1
    team.forEach((one, at) => {
      fit *= alone[one]!
      feeling *= feelings[one]!
      for (let other = at + 1; other < team.length; other++) fit *= together[one]![team[other]!]!
    })
    for (const at of team) {
      const demon = bit(seats[at]!)
      // While the game goes on, some demon lives.
      if (!(demon & alive)) continue
      let weight = fit
      for (const { speaker, fits } of news) weight *= speaker & evil ? odds.lied : fits(evil, demon) ? 1 : odds.mistaken
      weight = feeling * weight ** wit
      sum += weight
      for (const other of team) chances[other]!.evil += weight
      chances[at]!.demon += weight
    }
  }
  return new Map(seats.map((seat, at) => [seat, { evil: chances[at]!.evil / (sum || 1), demon: chances[at]!.demon / (sum || 1) }]))
}

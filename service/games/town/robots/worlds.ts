import { DEMON, isEvil, MINION, OUTSIDER, roleOf } from '../../../catalogue/roles'
import { baseCounts } from '../counts'
import type { News } from '../news'
import { DRUNK } from '../roles'
import { isNight, living, type Player, seatsOf, type Town } from '../town'
import type { Claims } from './claims'

/**
 * How robots reason: they go through every way in which the evil cards may lie, and ask how well what was said and done would fit.
 * They know what a person on their seat knows, and no more.
 */

/** What one listener has to go by. */
export interface Evidence {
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

/** All ways to take so many of a list. */
function choose(from: number[], count: number): number[][] {
  if (!count) return [[]]
  return from.flatMap((first, at) => choose(from.slice(at + 1), count - 1).map((rest) => [first, ...rest]))
}
const evilTeams = new Map<string, number[][]>()

/** Every team that the evil side may be. */
function teamsAmong(seats: number[], players: number): number[][] {
  const counts = baseCounts(players)
  const key = `${players} ${seats}`
  const teams = evilTeams.get(key) ?? (counts ? choose(seats, counts[MINION] + counts[DEMON]) : [])
  evilTeams.set(key, teams)
  return teams
}

/** Whether news would be true. Good roles are where people say that they are, or where nobody has said anything. */
function isSo(news: News, evil: number[], demon: number, seats: number[], claims: Claims): boolean {
  switch (news.kind) {
    case 'role': {
      const { group } = roleOf(news.role)!
      if (group === DEMON) return news.seats.includes(demon)
      if (group === MINION) return news.seats.some((seat) => evil.includes(seat) && seat !== demon)
      return news.seats.some((seat) => !evil.includes(seat) && (news.role === DRUNK || (claims.get(seat)?.role ?? news.role) === news.role))
    }
    case 'noOutsiders':
      return ![...claims].some(([seat, { role }]) => !evil.includes(seat) && roleOf(role)!.group === OUTSIDER)
    case 'pairs':
      return seats.filter((seat, at) => evil.includes(seat) && evil.includes(seats[(at + 1) % seats.length]!)).length === news.count
    case 'neighbours':
      return news.seats.filter((seat) => evil.includes(seat)).length === news.count
    case 'demon':
      return news.seats.includes(demon) === news.found
    default:
      return true
  }
}

/** How likely things are, beside what is expected of a sober good player. */
const odds = {
  /** A good player's news are false: drunk, poisoned, or somebody looked like somebody else. */
  mistaken: 0.15,
  /** A liar's news, whatever they say. */
  lied: 0.36,
  /** Two good players with one role, one of them drunk. */
  twins: 0.12,
  /** A good player who says to be evil, or now this and now that. */
  confused: 0.15,
  /** The demon's side falls at night. */
  ownKilled: 0.04,
  /** Evil speaks or votes against its own. */
  betrayed: 0.55,
  /** A good player speaks against somebody evil, beside somebody good. */
  seenThrough: 1.25,
  /** Each outsider more than there should be. */
  extraOutsider: 0.55,
}

const diedByNight = ({ died, executed }: Player) => died !== undefined && isNight({ round: died } as Town) && executed === undefined

/** How likely each seat is evil, and how likely the demon, from 0 to 1. */
export function judge(town: Town, { cleared, claims, own, accusations, gut, wit }: Evidence): Map<number, { evil: number; demon: number }> {
  const seats = seatsOf(town)
  const told = [...claims].flatMap(([speaker, { news }]) => Object.values(news).map((one) => ({ speaker, news: one })))
  const twins = [...claims].flatMap(([one, { role }], at) => [...claims].slice(at + 1).flatMap(([other, claim]) => (claim.role === role ? [[one, other] as const] : [])))
  const outsiders = [...claims].flatMap(([seat, { role }]) => (roleOf(role)!.group === OUTSIDER ? seat : []))
  const expected = baseCounts(seats.length)?.[OUTSIDER] ?? 0
  const hands = town.votes.flatMap(({ voteData }) => voteData).flatMap(({ beVoteSeqId, list }) => list.voteTrue.map((voter) => [voter, beVoteSeqId] as const))
  // What speaks for or against one seat, whoever the others are.
  const alone = seats.map((seat) => {
    const claim = claims.get(seat)
    const isOdd = claim && (claim.before !== undefined || isEvil(roleOf(claim.role)!.group))
    return (isOdd ? 1 / odds.confused : 1) * (diedByNight(town.players[seat]!) ? odds.ownKilled : 1)
  })
  const feelings = seats.map(gut)

  function weighTeam(evil: number[]): number {
    const isBad = (seat: number) => evil.includes(seat)
    let weight = evil.reduce((product, seat) => product * alone[seats.indexOf(seat)]!, 1)
    for (const [one, other] of twins) if (!isBad(one) && !isBad(other)) weight *= odds.twins
    for (const [from, to] of accusations) if (isBad(to)) weight *= isBad(from) ? odds.betrayed : odds.seenThrough
    for (const [from, to] of hands) if (isBad(to) && isBad(from)) weight *= odds.betrayed
    const extra = outsiders.filter((seat) => !isBad(seat)).length - expected
    return extra > 0 ? weight * odds.extraOutsider ** extra : weight
  }
  function weighNews(evil: number[], demon: number): number {
    const isTrue = (news: News) => isSo(news, evil, demon, seats, claims)
    let weight = 1
    for (const { speaker, news } of told) weight *= evil.includes(speaker) ? odds.lied : isTrue(news) ? 1 : odds.mistaken
    for (const news of own) weight *= isTrue(news) ? 1 : odds.mistaken
    return weight
  }

  const chances = new Map(seats.map((seat) => [seat, { evil: 0, demon: 0 }]))
  const alive = new Set(living(town))
  let sum = 0
  for (const evil of teamsAmong(seats.filter((seat) => !cleared.includes(seat)), seats.length)) {
    const team = weighTeam(evil)
    const feeling = evil.reduce((product, seat) => product * feelings[seats.indexOf(seat)]!, 1)
    // While the game goes on, some demon lives.
    for (const demon of evil) {
      if (!alive.has(demon)) continue
      const weight = feeling * (team * weighNews(evil, demon)) ** wit
      sum += weight
      for (const seat of evil) chances.get(seat)!.evil += weight
      chances.get(demon)!.demon += weight
    }
  }
  if (sum) for (const chance of chances.values()) {
    chance.evil /= sum
    chance.demon /= sum
  }
  return chances
}

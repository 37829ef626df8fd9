import { DEMON, type RolePage } from '../../catalogue/roles'
import { dice, shuffled } from '../chance'
import { evilPairs, type News } from './news'
import { RECLUSE, SPY } from './roles'
import { groupOn, isAlive, isEvil, isSober, seatsOf, type Town, withPlayer } from './town'

/** How the night finds out what it tells. */

/** `seen` is the town as it looks to this player, `town` as it is. */
export type Insight = (seen: Town, seat: number, picks: number[], town: Town) => News | undefined

const othersThan = (town: Town, seat: number) => seatsOf(town).filter((other) => other !== seat)

/** Two players, one of whom is what is said. */
export const oneOfTwo =
  (group: RolePage['group'], none?: News): Insight =>
  (seen, seat, _picks, town) => {
    const others = shuffled(othersThan(seen, seat), dice(seen, seat))
    const foundIn = (some: Town) => others.find((other) => groupOn(some, other) === group)
    // A card that always finds somebody isn't fooled by the only one there is.
    const source = none || foundIn(seen) !== undefined ? seen : town
    const found = foundIn(source)
    if (found === undefined) return none
    const seats = [found, others.find((other) => other !== found)!].sort((a, b) => a - b)
    return { kind: 'role', seats, role: source.players[found]!.role }
  }

export const pairs: Insight = (seen) => ({ kind: 'pairs', count: evilPairs(seen) })

export function livingNeighbour(town: Town, seat: number, step: 1 | -1) {
  const seats = seatsOf(town)
  let at = seats.indexOf(seat)
  do at = (at + step + seats.length) % seats.length
  while (seats[at] !== seat && !isAlive(town.players[seats[at]!]!))
  return seats[at]!
}

export const neighbours: Insight = (seen, seat) => {
  const seats = [...new Set([livingNeighbour(seen, seat, -1), livingNeighbour(seen, seat, 1)])].filter((other) => other !== seat)
  return { kind: 'neighbours', seats, count: seats.filter((other) => isEvil(seen.players[other]!)).length }
}

/** Somebody good who looks like a demon to this seer, all through the story. */
export const bane = (town: Town, seat: number) =>
  shuffled(othersThan(town, seat), dice(town, seat, 7)).find((other) => !isEvil(town.players[other]!))
export const demonAmong: Insight = (seen, seat, seats, town) =>
  seats.length
    ? { kind: 'demon', seats, found: seats.some((other) => groupOn(seen, other) === DEMON || other === bane(town, seat)) }
    : undefined

const roleOn = ({ players }: Town, seat: number | undefined): News | undefined =>
  seat === undefined ? undefined : { kind: 'role', seats: [seat], role: players[seat]!.role }
export const roleOfPick: Insight = (seen, _seat, [picked]) => roleOn(seen, picked)
export const roleOfExecuted: Insight = (seen) =>
  roleOn(
    seen,
    seatsOf(seen).find((seat) => seen.players[seat]!.executed === seen.round - 1),
  )

/** Who reads the cards themselves is fooled by no disguise. */
export const everybody: Insight = (seen, seat, _picks, town) => cardsOf(isSober(town, seat) ? town : seen)
const cardsOf = ({ players }: Town): News => ({
  kind: 'cards',
  roles: Object.fromEntries(Object.entries(players).map(([seat, { role }]) => [seat, role])),
})

/** To a confused mind everybody else has somebody else's role. */
function confused(town: Town, seat: number): Town {
  const others = othersThan(town, seat)
  const roles = shuffled(
    others.map((other) => town.players[other]!.role),
    dice(town, seat, town.round, 3),
  )
  return others.reduce((seen, other, at) => withPlayer(seen, other, { role: roles[at]! }), town)
}

/** The recluse may pass for somebody evil and the spy for somebody good, one night like this and the next like that. */
function disguised(town: Town, seat: number): Town {
  const masked = othersThan(town, seat).filter((other) => [RECLUSE, SPY].includes(town.players[other]!.role) && isSober(town, other))
  return masked.reduce((seen, other) => {
    const random = dice(town, seat, town.round, other, 5)
    const masks = seatsOf(town).filter((third) => isEvil(town.players[third]!) !== isEvil(town.players[other]!))
    return random() < 0.5 ? seen : withPlayer(seen, other, { role: town.players[shuffled(masks, random)[0]!]!.role })
  }, town)
}

/** The town as an ability sees it. */
export const seenBy = (town: Town, seat: number): Town => (isSober(town, seat) ? disguised(town, seat) : confused(town, seat))

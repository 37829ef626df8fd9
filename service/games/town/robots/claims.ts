import type { Memory } from '../../whispers'
import { livingNeighbour } from '../insight'
import type { News } from '../news'
import { isNight, STORYTELLER, type Town } from '../town'
import { seatsNamed } from '../../opinions'
import { newsIn, selfNamed } from './listening'

/** What people say about themselves and about what they know. */

export interface Claim {
  /** Who they say they are, now and before they thought better of it. */
  role: number
  before?: number
  /** What they say they know, by the night in which they learned it: whoever repeats himself is heard once. */
  news: Record<number, News>
}
export type Claims = Map<number, Claim>

const lastNight = (round: number) => (round % 2 ? round : round - 1)

/** Who lived beside somebody that night. */
function besideThen(town: Town, seat: number, night: number): number[] {
  const players = Object.fromEntries(
    Object.entries(town.players).map(([other, player]) => [
      other,
      player.died !== undefined && player.died > night ? { ...player, died: undefined } : player,
    ]),
  )
  const then = { ...town, players }
  return [...new Set([livingNeighbour(then, seat, -1), livingNeighbour(then, seat, 1)])]
    .filter((other) => other !== seat)
    .sort((a, b) => a - b)
}

/** By seat, as far as `listener` has heard: at the table, and in private talks with them. Who has said nothing about themselves is missing. */
export function claimsIn(town: Town, { lines, whispers }: Memory, listener: number): Claims {
  const claims: Claims = new Map()
  function hear(seat: number, text: string, round = town.round) {
    const named = selfNamed(text, town.script?.own)
    if (!named) return
    const known = claims.get(seat)
    const hasChanged = known && known.role !== named.role
    const before = hasChanged ? known.role : known?.before
    const night = lastNight(round)
    const news = newsIn(named.rest, { role: named.role, own: town.script?.own, neighbours: () => besideThen(town, seat, night) })
    const earlier = hasChanged ? {} : (known?.news ?? {})
    const isNew = news && !Object.values(earlier).some((one) => JSON.stringify(one) === JSON.stringify(news))
    claims.set(seat, { role: named.role, ...(before !== undefined && { before }), news: { ...earlier, ...(isNew && { [night]: news }) } })
  }
  for (const { from, to, text, round } of whispers)
    if (to === listener && from !== STORYTELLER && from in town.players) hear(from, text, round)
  for (const { publicSeqId, content, mRound } of lines) if (publicSeqId !== undefined) hear(publicSeqId, content, mRound)
  return claims
}

/** What the storyteller has told this player alone, by night. A short answer is about the seats that the player chose. */
export function learned(town: Town, seat: number, { whispers }: Memory): Record<number, News> {
  const known: Record<number, News> = {}
  let asked: number[] = []
  for (const { from, to, text, round = town.round } of whispers) {
    if (from === seat && to === STORYTELLER) asked = seatsNamed(text)
    if (from !== STORYTELLER) continue
    const night = lastNight(round)
    const news = newsIn(text, {
      asked,
      role: town.players[seat]!.shown,
      own: town.script?.own,
      neighbours: () => besideThen(town, seat, night),
    })
    if (news) known[night] = news
  }
  return known
}

/** The newest night: by day, the one that has just passed. */
export const latestNight = (town: Town) => (isNight(town) ? town.round : town.round - 1)

import { isEvil, roleOf } from '../../../catalogue/roles'
import type { Memory } from '../../talk'
import { dice } from '../../chance'
import { livingNeighbour } from '../insight'
import { isBad, living, seatsOf, STORYTELLER, type Town } from '../town'
import { type Claim, claimsIn, isBorneOut } from './claims'
import { isAccusing, isNews, seatsNamed } from './listening'

/** What a robot thinks of the others: from 0, a friend, to 1, certainly evil. */
export type Suspicions = Map<number, number>
type Add = (seat: number, weight: number) => void

/** What news mean for the seats that they are about: those named, or those that were asked about. `seat` has them from the storyteller. */
function clue(state: Town, seat: number, text: string, asked: number[] = []): [seats: number[], weight: number] {
  const neighbours = /邻座\D*(\d)/.exec(text)
  if (neighbours) return [[livingNeighbour(state, seat, 1), livingNeighbour(state, seat, -1)], Number(neighbours[1]) * 0.25 - 0.2]
  const named = seatsNamed(text)
  const seats = named.length ? named : asked
  if (text.includes('没有')) return [seats, -0.3]
  return [seats, isAccusing(text) || text.startsWith('有') ? 0.35 : -0.15]
}

/** What the storyteller has told this player alone. */
function hear(state: Town, seat: number, { whispers }: Memory, add: Add) {
  let asked: number[] = []
  for (const { from, to, text } of whispers) {
    if (from === seat && to === STORYTELLER) asked = seatsNamed(text)
    if (from !== STORYTELLER || !isNews(text)) continue
    const [seats, weight] = clue(state, seat, text, asked)
    for (const other of seats) add(other, weight)
  }
}

/** Two can't be the same. Who claims the listener's own role lies, or one of both is drunk. */
function compare(state: Town, seat: number, claims: Map<number, Claim>, add: Add) {
  const own = state.players[seat]!.shown
  for (const [other, { role }] of claims) {
    if (other === seat) continue
    const rivals = [...claims].filter(([third, claim]) => third !== other && third !== seat && claim.role === role).length
    add(other, role === own ? 0.3 : isEvil(roleOf(role)!.group) ? 0.3 : rivals * 0.12)
  }
}

/** What others say that they know counts as much as they are trusted. Claims that fit together speak for both. */
function believe(state: Town, seat: number, claims: Map<number, Claim>, thoughts: Suspicions, add: Add) {
  for (const [speaker, { news }] of claims) {
    if (speaker === seat) continue
    const trust = Math.max(0, 0.8 - (thoughts.get(speaker) ?? 0.2))
    for (const text of Object.values(news)) {
      const [seats, weight] = clue(state, speaker, text)
      const fits = isBorneOut(text, claims)
      for (const other of seats) add(other, weight * trust)
      if (fits !== undefined) add(speaker, fits ? -0.12 : 0.12)
    }
  }
}

const FIRST_IMPRESSION = 0.4
/** The more lie at a table, the sooner one of them blushes. It makes up for how few mistakes a small town may make. */
const blush = (liars: number, players: number) => 2.5 * (liars / players) ** 3

export function suspicions(state: Town, seat: number, memory: Memory): Suspicions {
  const { lines } = memory
  const thoughts: Suspicions = new Map()
  const add: Add = (other, weight) => void (thoughts.has(other) && thoughts.set(other, thoughts.get(other)! + weight))
  const evil = seatsOf(state).filter((other) => isBad(state.players[other]!))

  for (const other of living(state)) {
    if (other === seat) continue
    thoughts.set(other, 0.2 + dice(state, seat, other)() * FIRST_IMPRESSION)
    if (evil.includes(other)) add(other, blush(evil.length, seatsOf(state).length))
  }
  hear(state, seat, memory, add)
  const claims = claimsIn(lines)
  compare(state, seat, claims, add)
  believe(state, seat, claims, thoughts, add)
  // Whoever several people speak against in public looks worse to everybody.
  for (const other of thoughts.keys()) {
    const accusers = new Set(lines.flatMap(({ content, publicSeqId }) => (publicSeqId !== undefined && isAccusing(content) && seatsNamed(content).includes(other) ? publicSeqId : [])))
    accusers.delete(other)
    add(other, Math.min(0.24, accusers.size * 0.06))
  }
  // Evil ones know their own.
  if (evil.includes(seat)) for (const friend of evil) if (thoughts.has(friend)) thoughts.set(friend, 0)
  return thoughts
}

export const mostSuspicious = (thoughts: Suspicions, allowed: (seat: number) => boolean = () => true): number[] =>
  [...thoughts.keys()].filter(allowed).sort((a, b) => thoughts.get(b)! - thoughts.get(a)!)

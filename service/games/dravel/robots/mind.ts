import type { Memory } from '../../talk'
import { dice } from '../dice'
import { livingNeighbour } from '../insight'
import { called, type Dravel, isBad, living, STORYTELLER } from '../state'
import { isAccusing, isNews, seatsNamed } from './listening'

/** What a robot thinks of the others: from 0, a friend, to 1, certainly evil. */
export type Suspicions = Map<number, number>

/** What the storyteller's words mean for the seats that they are about: those named, or those that were asked about. */
function clue(state: Dravel, seat: number, text: string, asked: number[]): [seats: number[], weight: number] {
  const neighbours = /邻座\D*(\d)/.exec(text)
  if (neighbours) return [[livingNeighbour(state, seat, 1), livingNeighbour(state, seat, -1)], Number(neighbours[1]) * 0.25 - 0.2]
  const named = seatsNamed(text)
  const seats = named.length ? named : asked
  if (text.includes('没有')) return [seats, -0.3]
  return [seats, isAccusing(text) || text.startsWith('有') ? 0.35 : -0.15]
}

const FIRST_IMPRESSION = 0.4

export function suspicions(state: Dravel, seat: number, { whispers, lines }: Memory): Suspicions {
  const self = state.players[seat]!
  const thoughts: Suspicions = new Map()
  const add = (other: number, weight: number) => thoughts.has(other) && thoughts.set(other, thoughts.get(other)! + weight)

  for (const other of living(state)) {
    if (other === seat) continue
    thoughts.set(other, 0.2 + dice(state, seat, other)() * FIRST_IMPRESSION)
    // Who has to lie every day gives himself away in the end.
    if (isBad(state.players[other]!)) add(other, 0.015 * state.round)
  }
  let asked: number[] = []
  for (const { from, to, text } of whispers) {
    if (from === seat && to === STORYTELLER) asked = seatsNamed(text)
    if (from !== STORYTELLER || !isNews(text)) continue
    const [seats, weight] = clue(state, seat, text, asked)
    for (const other of seats) add(other, weight)
  }
  // Whoever several people speak against in public looks worse to everybody.
  for (const other of thoughts.keys()) {
    const accusers = new Set(lines.flatMap(({ content, publicSeqId }) => (publicSeqId !== undefined && isAccusing(content) && content.includes(called(other)) ? publicSeqId : [])))
    accusers.delete(other)
    add(other, Math.min(0.24, accusers.size * 0.06))
  }
  // Evil ones know their own.
  if (isBad(self)) for (const other of thoughts.keys()) if (isBad(state.players[other]!)) thoughts.set(other, 0)
  return thoughts
}

export const mostSuspicious = (thoughts: Suspicions, allowed: (seat: number) => boolean = () => true): number[] =>
  [...thoughts.keys()].filter(allowed).sort((a, b) => thoughts.get(b)! - thoughts.get(a)!)

import { dice } from '../../chance'
import type { Memory } from '../../whispers'
import { SAINT } from '../roles'
import { isEvil, living, seatsOf, type Town } from '../town'
import { claimsIn, learned } from './claims'
import { accusedIn } from '../../opinions'
import { temperOf } from './tempers'
import { judge } from './worlds'

/** What a robot thinks of the others: from 0, a friend, to 1, certainly the demon. */
type Suspicions = Map<number, number>

/** Who spoke against whom at the table, each once. */
function accusationsIn({ lines }: Memory): [number, number][] {
  const pairs = lines.flatMap(({ content, publicSeqId }) =>
    publicSeqId === undefined ? [] : accusedIn(content).map((other) => `${publicSeqId} ${other}`),
  )
  return [...new Set(pairs)].map((pair) => pair.split(' ').map(Number) as [number, number])
}

/** What a seat thought of this state, as long as nobody has said anything since. */
type Minds = Map<number, { last: unknown[]; thoughts: Suspicions }>
const thought = new WeakMap<Town, Minds>()

/** How the town looks to somebody good on this seat. Liars ask themselves too, to know who can be blamed. */
export function impressions(state: Town, seat: number, memory: Memory): Suspicions {
  const { lines, whispers } = memory
  const last = [lines.at(-1), whispers.at(-1)?.text]
  const minds: Minds = thought.get(state) ?? new Map()
  thought.set(state, minds)
  const known = minds.get(seat)
  if (known?.last.every((one, at) => one === last[at])) return known.thoughts
  const thoughts = think(state, seat, memory)
  minds.set(seat, { last, thoughts })
  return thoughts
}

/** Whom a seat is against. Nobody is against their own side. */
export function suspicions(state: Town, seat: number, memory: Memory): Suspicions {
  const thoughts = impressions(state, seat, memory)
  const isFriend = (other: number) => isEvil(state.players[seat]!) && isEvil(state.players[other]!)
  return new Map([...thoughts].map(([other, thought]) => [other, isFriend(other) ? 0 : thought]))
}

/** With so few alive, the night after a wrong execution ends the game. */
export const LAST = 4

/** How far a feeling can move those who don't reason. */
const MOOD = 9

function think(state: Town, seat: number, memory: Memory): Suspicions {
  const self = state.players[seat]!
  const isGood = !isEvil(self)
  const { wit } = temperOf(state, seat)
  const mood = dice(state, seat)
  const claims = claimsIn(state, memory, seat)
  const own = learned(state, seat, memory)
  if (isGood) claims.set(seat, { role: self.shown, news: {} })
  const chances = judge(state, {
    cleared: seatsOf(state).filter((other) => state.players[other]!.proven || (other === seat && isGood)),
    claims,
    own: isGood ? Object.values(own) : [],
    accusations: accusationsIn(memory).filter(([from]) => from !== seat),
    gut: () => Math.exp((mood() - 0.5) * MOOD * (1 - wit)),
    wit,
  })
  const alive = living(state)
  return new Map(
    alive.flatMap((other) => {
      if (other === seat) return []
      const { evil, demon } = chances.get(other)!
      // In the end only the demon counts.
      return [[other, alive.length > LAST ? (evil + demon) / 2 : demon]]
    }),
  )
}

/** Executing a saint loses the game: whoever says to be one has to look so much worse. */
const SAINTLY = 0.4

/** Whom somebody would like to see executed. Those who don't reason forget what a saint costs. */
export function culprits(state: Town, seat: number, memory: Memory, thoughts = suspicions(state, seat, memory)): Suspicions {
  const claims = claimsIn(state, memory, seat)
  const { wit } = temperOf(state, seat)
  return new Map(
    [...thoughts].map(([other, thought]) => [
      other,
      claims.get(other)?.role === SAINT && !isEvil(state.players[seat]!) ? thought * SAINTLY ** wit : thought,
    ]),
  )
}

export const mostSuspicious = (thoughts: Suspicions, allowed: (seat: number) => boolean = () => true): number[] =>
  [...thoughts.keys()].filter(allowed).sort((a, b) => thoughts.get(b)! - thoughts.get(a)!)

/** How suspicious somebody is beside the others: 1 is like everybody. */
export function standingOut(thoughts: Suspicions, seat: number) {
  const all = [...thoughts.values()]
  const average = all.reduce((sum, one) => sum + one, 0) / all.length
  return average ? (thoughts.get(seat) ?? 0) / average : 1
}

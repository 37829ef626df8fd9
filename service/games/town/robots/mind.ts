import { dice } from '../../chance'
import type { Memory } from '../../talk'
import { isBad, living, type Town } from '../town'
import { claimsIn, learned } from './claims'
import { accusedIn } from './listening'
import { temperOf } from './tempers'
import { judge } from './worlds'

/** What a robot thinks of the others: from 0, a friend, to 1, certainly the demon. */
export type Suspicions = Map<number, number>

/** Who spoke against whom at the table, each once. */
function accusationsIn({ lines }: Memory): [number, number][] {
  const pairs = lines.flatMap(({ content, publicSeqId }) => (publicSeqId === undefined ? [] : accusedIn(content).map((other) => `${publicSeqId} ${other}`)))
  return [...new Set(pairs)].map((pair) => pair.split(' ').map(Number) as [number, number])
}

/** What a seat thought of this state, as long as nobody has said anything since. */
type Minds = Map<number, { last: unknown[]; thoughts: Suspicions }>
const thought = new WeakMap<Town, Minds>()

export function suspicions(state: Town, seat: number, memory: Memory): Suspicions {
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

/** How far a feeling can move those who don't reason. */
const MOOD = 3.5

function think(state: Town, seat: number, memory: Memory): Suspicions {
  const self = state.players[seat]!
  const isEvil = isBad(self)
  const { wit } = temperOf(state, seat)
  const claims = claimsIn(state, memory, seat)
  const own = learned(state, seat, memory)
  if (!isEvil) claims.set(seat, { role: self.shown, news: {} })
  const chances = judge(state, {
    // Evil ones look at the town as somebody good would, to know who can be blamed.
    cleared: isEvil ? [] : [seat],
    claims,
    own: isEvil ? [] : Object.values(own),
    accusations: accusationsIn(memory).filter(([from]) => from !== seat),
    gut: (other) => Math.exp((dice(state, seat, other)() - 0.5) * MOOD * (1 - wit)),
    wit,
  })
  return new Map(living(state).flatMap((other) => {
    if (other === seat) return []
    const { evil, demon } = chances.get(other)!
    return [[other, isEvil && isBad(state.players[other]!) ? 0 : (evil + demon) / 2]]
  }))
}

export const mostSuspicious = (thoughts: Suspicions, allowed: (seat: number) => boolean = () => true): number[] =>
  [...thoughts.keys()].filter(allowed).sort((a, b) => thoughts.get(b)! - thoughts.get(a)!)

/** How suspicious somebody is beside the others: 1 is like everybody. */
export function standingOut(thoughts: Suspicions, seat: number) {
  const all = [...thoughts.values()]
  const average = all.reduce((sum, one) => sum + one, 0) / all.length
  return average ? (thoughts.get(seat) ?? 0) / average : 1
}

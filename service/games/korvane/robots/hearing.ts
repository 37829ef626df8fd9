import { SEER } from '../../../../protocol/games/korvane'
import { accusedIn, vouchedIn } from '../../opinions'
import type { Memory } from '../../whispers'
import { type Korvane, lookedAt, nameOf } from '../state'

/** What players say about each other, and how far others go by it. */

export interface Opinion {
  from: number
  about: number
  isEvil: boolean
  source: keyof typeof weights
}

/** How much likelier somebody good says what is true. It is a little more than a guess; the seer would know, and the goddess has seen it. */
const weights = { feeling: 1.2, seer: 3, goddess: 30 }
/** How often traitors speak against their own, beside how often against others; and how often they tell what the goddess showed them. */
const betrays = { feeling: 0.7, seer: 0.4, goddess: 0.3 }

const asSeer = new RegExp(`我(?:才|就|真的|真)?是${nameOf(SEER)}`)

/** The latest that each has said about each other. What was said before two changed sides holds no more. */
export function opinionsIn(state: Korvane, { lines }: Pick<Memory, 'lines'>): Opinion[] {
  const changed = state.switches.slice(0, state.round).lastIndexOf(true) + 1
  const latest = new Map<string, Opinion>()
  const seers = new Set<number>()
  for (const { content, publicSeqId: from, mRound = 0 } of lines) {
    if (from === undefined || mRound < Math.max(1, changed)) continue
    if (asSeer.test(content)) seers.add(from)
    const note = (isEvil: boolean) => (about: number) => {
      if (about === from || !state.seats.includes(about)) return
      const source = lookedAt(state, from) === about ? 'goddess' : seers.has(from) ? 'seer' : 'feeling'
      latest.set(`${from} ${about}`, { from, about, isEvil, source })
    }
    accusedIn(content).forEach(note(true))
    vouchedIn(content).forEach(note(false))
  }
  return [...latest.values()]
}

/** How well what was said fits an evil side. */
export const fitsWords = (evil: number[], opinions: Opinion[]) =>
  opinions.reduce((product, { from, about, isEvil, source }) => {
    const isTrue = evil.includes(about) === isEvil
    if (!evil.includes(from)) return isTrue ? product : product / weights[source]
    return isTrue && (isEvil || source === 'goddess') ? product * betrays[source] : product
  }, 1)

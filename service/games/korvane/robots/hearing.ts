import { SEER } from '../../../../protocol/games/korvane'
import { accusedIn, vouchedIn } from '../../opinions'
import type { Memory } from '../../whispers'
import { areSwitched, type Korvane, lookedAfter, lookedAt, nameOf } from '../state'

/** What players say about each other, and how far others go by it. */

export interface Opinion {
  from: number
  about: number
  isEvil: boolean
  source: keyof typeof weights
}

/** How much likelier somebody good says what is true. It is a little more than a guess; the seer would know, and the goddess has seen it. What she saw before two changed sides is true of most. */
const weights = { feeling: 1.2, seer: 3, goddess: 30, formerGoddess: 3 }
/** How often traitors speak against their own, beside how often against others; and how often they tell what the goddess showed them. */
const betrays = { feeling: 0.7, seer: 0.4, goddess: 0.3, formerGoddess: 0.6 }

/** Whether somebody tells of a look at a card. */
export const hasSeen = (source: Opinion['source']) => source === 'goddess' || source === 'formerGoddess'

const asSeer = new RegExp(`我(?:才|就|真的|真)?是${nameOf(SEER)}`)

/** The latest that each has said about each other. It holds while everybody stands where they stood then. */
export function opinionsIn(state: Korvane, { lines }: Pick<Memory, 'lines'>): Opinion[] {
  const isAsNow = (round: number) => areSwitched({ ...state, round }) === areSwitched(state)
  const latest = new Map<string, Opinion>()
  const seers = new Set<number>()
  for (const { content, publicSeqId: from, mRound = 0 } of lines) {
    if (from === undefined || !mRound) continue
    if (asSeer.test(content)) seers.add(from)
    const note = (isEvil: boolean) => (about: number) => {
      if (about === from || !state.seats.includes(about)) return
      const looked = lookedAt(state, from) === about
      const holds = isAsNow(looked ? lookedAfter(state, from) : mRound)
      if (!holds && !looked) return
      const source = looked ? (holds ? 'goddess' : 'formerGoddess') : seers.has(from) ? 'seer' : 'feeling'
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
    return isTrue && (isEvil || hasSeen(source)) ? product * betrays[source] : product
  }, 1)

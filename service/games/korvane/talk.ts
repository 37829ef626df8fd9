import { phase } from '../../../protocol/games/korvane'
import { Refusal } from '../../api'
import type { Moment } from '../game'
import { evilSeats, type Korvane } from './state'

/** Who talks before a vote and before the attack, and for how long. */

const SPEECH = 40
/** Writing takes time, but all do it at once: whoever is done gives theirs back. */
const WRITING = 30
/** A table of friends ends its talk by itself; this is for a phone that was forgotten. */
const TABLE = 900

const fromCaptain = ({ seats, captain }: Korvane) => [...seats.slice(seats.indexOf(captain)), ...seats.slice(0, seats.indexOf(captain))]

export function beginTalk(state: Korvane): Korvane {
  const isPlot = state.status === phase.plot
  const speakers = isPlot ? evilSeats(state) : state.variant.talk === 'table' ? [state.captain] : fromCaptain(state)
  return { ...state, speakers, extra: false }
}

export const talkSeconds = ({ variant, speakers }: Korvane) =>
  ({ turns: SPEECH, text: WRITING * speakers.length, table: TABLE })[variant.talk]

const isTalk = ({ status }: Korvane) => status === phase.talk || status === phase.plot

/** Who has the word, where one speaks after another. */
export const speaker = (state: Korvane) => (isTalk(state) && state.variant.talk === 'turns' ? state.speakers[0] : undefined)

export const maySayDone = (state: Korvane, seat: number) =>
  isTalk(state) && (speaker(state) ?? seat) === seat && state.speakers.includes(seat)

/** While the evil side looks for the seer, nobody else may lead it astray. */
export const hush = (state: Korvane, seat: number) =>
  state.status >= phase.plot && state.status <= phase.attack && !evilSeats(state).includes(seat) ? '坏人刺杀不允许好人发言' : undefined

/** The talk after somebody is done; nothing when it is over. */
export function withoutSpeaker(state: Korvane, seat: number | undefined, { now, after }: Moment): Korvane | undefined {
  const { variant, until } = state
  const speakers = state.speakers.filter((other) => other !== seat)
  if (seat === undefined || !speakers.length || variant.talk === 'table') return undefined
  if (variant.talk === 'text') return { ...state, speakers, until: Math.max(now, until - (after(WRITING) - now)) }
  return { ...state, speakers, extra: false, since: now, until: after(SPEECH) }
}

/** Gives whoever speaks more time, once. */
export function prolong(state: Korvane, seat: number, seconds: number, { now, after }: Moment): Korvane {
  if (speaker(state) !== seat) throw new Refusal('还没轮到你发言')
  if (state.extra) throw new Refusal('这次发言已经加过时了')
  return { ...state, extra: true, until: state.until + after(seconds) - now }
}

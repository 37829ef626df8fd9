import { phase } from '../../../protocol/games/korvane'
import { Refusal } from '../../api'
import type { Play } from '../course'
import type { Moment } from '../game'
import { evilSeats, type Korvane } from './state'

/** Who speaks before a vote and before the attack, and for how long. */

const SPEECH = 40
/** Writing takes time, but all do it at once: whoever is done gives theirs back. */
const WRITING = 30
/** A table of friends ends its speeches by itself; this is for a phone that was forgotten. */
const TABLE = 900

const fromCaptain = ({ seats, captain }: Korvane) => [...seats.slice(seats.indexOf(captain)), ...seats.slice(0, seats.indexOf(captain))]

const isSpeaking = ({ status }: Korvane) => status === phase.speeches || status === phase.plot

/** Robots hear nothing of what is said round a real table: people end it, in their place if need be. */
export function leaveToPeople(state: Korvane, { robots = [] }: Moment): Korvane {
  if (!isSpeaking(state) || state.variant.talk !== 'table') return state
  const people = (among: number[]) => among.filter((seat) => !robots.includes(seat))
  const speakers = [people(state.speakers), people(state.seats)].find(({ length }) => length)
  return speakers ? { ...state, speakers } : state
}

export function beginSpeeches(state: Korvane, moment: Moment): Korvane {
  const isPlot = state.status === phase.plot
  const speakers = isPlot ? evilSeats(state) : state.variant.talk === 'table' ? [state.captain] : fromCaptain(state)
  return leaveToPeople({ ...state, speakers, extra: false }, moment)
}

export const speechSeconds = ({ variant, speakers }: Korvane) =>
  ({ turns: SPEECH, text: WRITING * speakers.length, table: TABLE })[variant.talk]

/** Who has the word, where one speaks after another. */
export const speaker = (state: Korvane) => (isSpeaking(state) && state.variant.talk === 'turns' ? state.speakers[0] : undefined)

export const maySayDone = (state: Korvane, seat: number) =>
  isSpeaking(state) && (speaker(state) ?? seat) === seat && state.speakers.includes(seat)

/** Why a seat may say nothing to everybody: while the evil side looks for the seer, nobody else may lead it astray. */
export const hush = (state: Korvane, seat: number) =>
  state.status >= phase.plot && state.status <= phase.attack && !evilSeats(state).includes(seat) ? '坏人刺杀不允许好人发言' : undefined

/** Ends somebody's speech, and with the last one the phase. So does the one captain who speaks for a table of friends. */
export function endSpeech(state: Korvane, seat: number, { now, after, goOn }: Play<Korvane>): Korvane {
  const { variant, until } = state
  const speakers = state.speakers.filter((other) => other !== seat)
  if (!speakers.length || variant.talk === 'table') return goOn(state)
  if (variant.talk === 'text') return { ...state, speakers, until: Math.max(now, until - (after(WRITING) - now)) }
  return { ...state, speakers, extra: false, since: now, until: after(SPEECH) }
}

/** Ends the speech of whoever has the word, or of all, when the time is up. */
export function nextSpeaker(state: Korvane, play: Play<Korvane>): Korvane {
  const seat = speaker(state)
  return seat === undefined ? play.goOn(state) : endSpeech(state, seat, play)
}

/** Gives whoever speaks more time, once. */
export function prolong(state: Korvane, seat: number, seconds: number, { now, after }: Moment): Korvane {
  if (speaker(state) !== seat) throw new Refusal('还没轮到你发言')
  if (state.extra) throw new Refusal('这次发言已经加过时了')
  return { ...state, extra: true, until: state.until + after(seconds) - now }
}

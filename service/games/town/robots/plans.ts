import { DEMON, MINION } from '../../../catalogue/roles'
import { seatsNamed } from '../../opinions'
import { between, EVIL_SIDE, type Memory, sinceThen } from '../../whispers'
import { seatsChosen } from '../answers'
import { POISONER, SPY } from '../roles'
import { keepsLearning } from '../rulebook'
import { groupOn, isEvil, isNight, isSober, living, seatsOf, STORYTELLER, type Town } from '../town'
import { votesToExecute } from '../votes'
import { claimsIn } from './claims'
import { temperOf } from './tempers'

/** What the evil side has agreed on. */

/** Whom a line of the evil side wants dead. Poison is for others. */
export const victimsIn = (text: string) => (text.includes('毒') ? [] : seatsNamed(text))

/** Whom the evil side would like to see dead: the last one that somebody named since yesterday's dawn. */
export const wished = (state: Town, { whispers }: Memory): number | undefined =>
  whispers
    .filter(({ to, round = state.round }) => to === EVIL_SIDE && round >= state.round - Number(isNight(state)))
    .flatMap(({ text }) => victimsIn(text))
    .findLast((other) => living(state).includes(other) && !isEvil(state.players[other]!))

/** The most dangerous of these seats, who learn something every night. A spy has read the cards, all others go by what people say. */
export function dangers(state: Town, seat: number, memory: Memory, among: number[]): number[] {
  const claims = claimsIn(state, memory, seat)
  const hasRead = state.players[seat]!.role === SPY && isSober(state, seat)
  return among.filter((other) => keepsLearning(hasRead ? state.players[other]!.role : (claims.get(other)?.role ?? 0)))
}

/** With so many alive there is time for a new demon. */
const ENOUGH = 6

/** Whether a demon that was nearly executed yesterday leaves its place to a minion, whom nobody watches. It takes some wit. */
export function passesOn(state: Town, seat: number) {
  const yesterday = state.votes.find(({ round }) => round === state.round - 1)?.voteData ?? []
  const wasClose = yesterday.some(({ beVoteSeqId, list }) => beVoteSeqId === seat && list.voteTrue.length >= votesToExecute(state) - 1)
  const hasHeir = living(state).some((other) => groupOn(state, other) === MINION)
  return wasClose && hasHeir && living(state).length >= ENOUGH && temperOf(state, seat).wit > 0.5
}

/** What somebody does to others tonight. Whoever has just taken over from a dead demon has done nothing yet. */
export function deedOf(state: Town, seat: number) {
  const hasFallen = seatsOf(state).some((other) => isEvil(state.players[other]!) && state.players[other]!.died === state.round)
  if (hasFallen) return undefined
  return state.players[seat]!.role === POISONER ? 'poison' : groupOn(state, seat) === DEMON && state.round > 1 ? 'kill' : undefined
}

/** Whom somebody has chosen tonight. */
export const chosenTonight = (state: Town, seat: number, memory: Memory): number | undefined =>
  sinceThen(state, between(memory, seat, STORYTELLER)).flatMap(({ from, text }) => (from === seat ? seatsChosen(text) : []))[0]

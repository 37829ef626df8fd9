import { phase, privateRooms } from '../../../protocol/games/drovask'
import { chosenRoles } from '../../catalogue/chosen'
import type { Moment } from '../game'
import { ASSISTANT } from '../talk'
import { bluffAdvice, safeRoles } from '../town/bluffs'
import { beginDay, beginNight } from '../town/days'
import { isAlive, isBad, isNight, seatsOf, STORYTELLER } from '../town/town'
import { closeDay, closeVote, nameCondemned, openVote } from '../town/votes'
import type { Dravel } from './state'
import { firstAdvice, nightPlan } from './tips'

export const { casting: SETUP, roles: CARDS, night: NIGHT, day: DAY, nominating: NOMINATING } = phase
export const { accusing: ACCUSING, defending: DEFENDING, voting: VOTING, executing: EXECUTING, over: OVER } = phase

interface Rule {
  next: number | ((state: Dravel) => number)
  /** How long it lasts. Without it, the phase waits for the storyteller. */
  seconds?: number
  /** Somebody has the floor. */
  speech?: true
  /** The storyteller can't go on by hand. */
  fixed?: true
  enter?(state: Dravel, options: Moment['options']): Dravel
  leave?(state: Dravel): Dravel
}

/** The course of a story. */
export const phases: Record<number, Rule> = {
  [SETUP]: { next: CARDS, fixed: true },
  [CARDS]: { next: NIGHT, fixed: true, seconds: 20, enter: welcome },
  [NIGHT]: { next: DAY, enter: nightFalls },
  [DAY]: { next: NOMINATING, enter: morningComes },
  [NOMINATING]: { next: EXECUTING, enter: everybodyReturns },
  // Whoever falls for naming somebody ends the day.
  [ACCUSING]: {
    next: ({ players, nomination }) => (isAlive(players[nomination!.from]!) ? DEFENDING : EXECUTING),
    seconds: 45,
    speech: true,
  },
  [DEFENDING]: { next: VOTING, seconds: 45, speech: true },
  [VOTING]: { next: NOMINATING, seconds: 20, enter: openVote, leave: closeVote },
  [EXECUTING]: { next: NIGHT, enter: nameCondemned, leave: closeDay },
  [OVER]: { next: OVER, fixed: true },
}

/** What is different where the storyteller calls the votes. */
const freely: Record<number, Partial<Rule>> = {
  [CARDS]: { seconds: 10 },
  [DAY]: { next: NIGHT },
  [VOTING]: { next: DAY, seconds: 15 },
}
const ruleOf = ({ free }: Dravel, status: number): Rule => ({ ...phases[status]!, ...(free && freely[status]) })

export const nobodyInside = (): number[][] => privateRooms.map(() => [])

/** The assistant tells everybody how to begin, and the evil side who they can safely claim to be. */
function welcome(state: Dravel, options: Moment['options']): Dravel {
  const bluffs = bluffAdvice(safeRoles(state, chosenRoles(options)))
  const whispers = seatsOf(state).map((to) => ({
    from: ASSISTANT,
    to,
    text: `${firstAdvice(state.players[to]!.shown)}${isBad(state.players[to]!) ? `${bluffs}。` : ''}`,
  }))
  return { ...state, round: 1, whispers }
}

function nightFalls(before: Dravel): Dravel {
  const state = beginNight(before)
  return { ...state, whispers: [{ from: ASSISTANT, to: STORYTELLER, text: nightPlan(state) }] }
}

/** After a vote that the storyteller called, the same day goes on. */
function morningComes(state: Dravel): Dravel {
  return isNight(state) ? beginDay(state) : state
}

/** Nominations are for everybody's ears. */
function everybodyReturns(state: Dravel): Dravel {
  return { ...state, rooms: nobodyInside() }
}

/** Seconds of a speech for whoever tries a game out and doesn't want to listen. */
const SHORT = 3

export function enter(state: Dravel, status: number, { now, after, options }: Moment): Dravel {
  const { speech, enter: begin, ...rule } = ruleOf(state, status)
  const seconds = speech && options.speech === 'short' ? SHORT : rule.seconds
  const next = { ...state, status, since: now, until: seconds ? after(seconds) : 0 }
  return begin ? begin(next, options) : next
}

export const goOn = (state: Dravel, moment: Moment): Dravel => {
  const { next, leave } = ruleOf(state, state.status)
  return enter(leave ? leave(state) : state, typeof next === 'number' ? next : next(state), moment)
}

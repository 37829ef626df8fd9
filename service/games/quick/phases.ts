import { lineTypes } from '../../../protocol/lines'
import type { Moment } from '../game'
import { called } from '../talk'
import { beginDay, beginNight } from '../town/days'
import { winner } from '../town/endings'
import { results } from '../town/outcome'
import { announce, living, tell, withPlayer } from '../town/town'
import { closeVote, condemned, executedToday, openVote, tied } from '../town/votes'
import { deal } from './deal'
import { comeTrue, informAll, informLate, succeed } from './night'
import {
  ACCUSING,
  CARDS,
  DEEDS,
  DEFENDING,
  DUSK,
  EXECUTING,
  FIRST_DEEDS,
  FIRST_NEWS,
  GRAB,
  LAST_TALK,
  MORNING,
  NEWS,
  OVER,
  type Quick,
  SPEECHES,
  TALK,
  TIED,
  VOTING,
} from './state'

type Step = (state: Quick, moment: Moment) => Quick

interface Rule {
  seconds: number | ((state: Quick) => number)
  next: number | ((state: Quick, before: Quick) => number)
  enter?: Step
  leave?: Step
  /** The game may be over after it. */
  decides?: true
}

const toExecution = (state: Quick) => (tied(state).length ? TIED : EXECUTING)

/** Each half of a night lasts as long whoever lies awake in it: from a shorter one everybody would know that nobody does. */
const HALF_NIGHT = 18

/** The course of a game. */
export const phases: Record<number, Rule> = {
  [GRAB]: { seconds: 10, next: CARDS, leave: deal },
  [CARDS]: { seconds: 12, next: DUSK },
  [DUSK]: { seconds: 4, next: FIRST_DEEDS, enter: nightFalls },
  [FIRST_DEEDS]: { seconds: HALF_NIGHT, next: FIRST_NEWS, leave: comeTrue },
  [FIRST_NEWS]: { seconds: HALF_NIGHT, next: MORNING, enter: informAll, leave: informLate },
  [MORNING]: { seconds: 7, next: SPEECHES, enter: morningComes },
  [SPEECHES]: {
    seconds: 30,
    next: ({ line }) => (line.length ? SPEECHES : TALK),
    leave: (state) => ({ ...state, line: state.line.slice(1) }),
  },
  // Nobody is named in the first fifth of the talk.
  [TALK]: {
    seconds: ({ isOpen }) => (isOpen ? 60 : 15),
    next: (state, before) => (before.isOpen ? toExecution(state) : TALK),
    leave: (state) => ({ ...state, isOpen: true }),
  },
  [ACCUSING]: { seconds: 30, next: DEFENDING },
  [DEFENDING]: { seconds: 30, next: VOTING },
  [VOTING]: { seconds: 15, next: LAST_TALK, enter: openVote, leave: closeVote },
  [LAST_TALK]: { seconds: 30, next: toExecution },
  [TIED]: { seconds: 6, next: EXECUTING },
  [EXECUTING]: { seconds: 7, next: DEEDS, enter: execute, decides: true },
  [DEEDS]: { seconds: HALF_NIGHT, next: NEWS, enter: nightFalls, leave: comeTrue },
  [NEWS]: { seconds: HALF_NIGHT, next: MORNING, enter: informAll, leave: informLate, decides: true },
  [OVER]: { seconds: 0, next: OVER },
}

function nightFalls(state: Quick): Quick {
  return beginNight({ ...state, choices: {} })
}

function morningComes(state: Quick): Quick {
  const day = beginDay({ ...state, choices: {}, isOpen: false })
  // Every day somebody else begins.
  const line = living(day)
  const first = day.round % line.length
  return { ...day, line: [...line.slice(first), ...line.slice(0, first)] }
}

export const kill = (state: Quick, seat: number, by: 'execution' | 'shot'): Quick =>
  succeed(withPlayer(state, seat, { died: state.round, ...(by === 'execution' && { executed: state.round }) }))

function execute(state: Quick): Quick {
  if (executedToday(state) !== undefined) return state
  const seat = condemned(state)
  if (seat !== undefined) return kill(announce(state, `${called(seat)}得票最高，被处决`), seat, 'execution')
  const ties = tied(state)
  return announce(state, ties.length ? `${ties.map(called).join('、')}票数相同，今天无人被处决` : '没有人达到处决票数，今天无人被处决')
}

export function enter(state: Quick, status: number, moment: Moment): Quick {
  const { seconds: rule, enter: begin } = phases[status]!
  const seconds = typeof rule === 'number' ? rule : rule(state)
  const next = { ...state, status, since: moment.now, until: seconds ? moment.after(seconds) : 0 }
  return begin ? begin(next, moment) : next
}

/** Ends the game if one side has won. */
export function judge(state: Quick, moment: Moment): Quick | undefined {
  const result = winner(state, state.status === EXECUTING && executedToday(state) === undefined)
  return result === undefined
    ? undefined
    : enter(tell({ ...state, result }, { mType: lineTypes.event, content: results[result]! }), OVER, moment)
}

export function goOn(state: Quick, moment: Moment): Quick {
  const { next, leave, decides } = phases[state.status]!
  const left = leave ? leave(state, moment) : state
  return (decides && judge(left, moment)) || enter(left, typeof next === 'number' ? next : next(left, state), moment)
}

import { lineTypes } from '../../../protocol/lines'
import type { Phases } from '../course'
import { called } from '../record'
import { beginDay, beginNight } from '../town/days'
import { resultTexts } from '../town/outcome'
import { addLine, announce, living } from '../town/town'
import { closeVote, condemned, executedToday, openVote, tied } from '../town/votes'
import { deal } from './deal'
import { judge, kill } from './deaths'
import { comeTrue, informAll, informLate } from './night'
import {
  ACCUSING,
  CARDS,
  DEEDS,
  DEFENDING,
  DISCUSSION,
  DUSK,
  EXECUTING,
  FIRST_DEEDS,
  FIRST_NEWS,
  GRAB,
  LAST_DISCUSSION,
  MORNING,
  NEWS,
  OVER,
  type Quick,
  SPEECHES,
  TIED,
  VOTING,
} from './state'

const toExecution = (state: Quick) => (tied(state).length ? TIED : EXECUTING)
const unlessOver = (status: number) => (state: Quick) => (state.result === undefined ? status : OVER)

/** Each half of a night lasts as long whoever lies awake in it: from a shorter one everybody would know that nobody does. */
const HALF_NIGHT = 18

export const phases: Phases<Quick> = {
  [GRAB]: { seconds: 10, leave: deal, next: CARDS },
  [CARDS]: { seconds: 12, next: DUSK },
  [DUSK]: { seconds: 4, enter: nightFalls, next: FIRST_DEEDS },
  [FIRST_DEEDS]: { seconds: HALF_NIGHT, leave: comeTrue, next: FIRST_NEWS },
  [FIRST_NEWS]: { seconds: HALF_NIGHT, enter: informAll, leave: informLate, next: MORNING },
  [MORNING]: { seconds: 7, enter: morningComes, next: SPEECHES },
  [SPEECHES]: {
    seconds: 30,
    leave: (state) => ({ ...state, line: state.line.slice(1) }),
    next: ({ line }) => (line.length ? SPEECHES : DISCUSSION),
  },
  // Nobody is named in the first fifth of the discussion.
  [DISCUSSION]: {
    seconds: ({ isOpen }) => (isOpen ? 60 : 15),
    timeUp: (state, { enter, goOn }) => (state.isOpen ? goOn(state) : enter({ ...state, isOpen: true }, DISCUSSION)),
    next: toExecution,
  },
  [ACCUSING]: { seconds: 30, next: DEFENDING },
  [DEFENDING]: { seconds: 30, next: VOTING },
  [VOTING]: { seconds: 15, enter: openVote, leave: closeVote, next: LAST_DISCUSSION },
  [LAST_DISCUSSION]: { seconds: 30, next: toExecution },
  [TIED]: { seconds: 6, next: EXECUTING },
  [EXECUTING]: { seconds: 7, enter: execute, leave: judge, next: unlessOver(DEEDS) },
  [DEEDS]: { seconds: HALF_NIGHT, enter: nightFalls, leave: comeTrue, next: NEWS },
  [NEWS]: { seconds: HALF_NIGHT, enter: informAll, leave: (state) => judge(informLate(state)), next: unlessOver(MORNING) },
  [OVER]: { enter: (state) => addLine(state, { mType: lineTypes.event, content: resultTexts[state.result!]! }), next: OVER },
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

function execute(state: Quick): Quick {
  if (executedToday(state) !== undefined) return state
  const seat = condemned(state)
  if (seat !== undefined) return kill(announce(state, `${called(seat)}得票最高，被处决`), seat, 'execution')
  const ties = tied(state)
  return announce(state, ties.length ? `${ties.map(called).join('、')}票数相同，今天无人被处决` : '没有人达到处决票数，今天无人被处决')
}

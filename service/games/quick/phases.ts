/*
 * Lays out the course of the game as a table: how long a phase lasts, what changes on entering and
 * on leaving it, and which one follows. After the first night the phases run in a circle from
 * morning through discussion, execution, deeds and news, until judge records a result and
 * unlessOver leads out. A nomination turns off into accusing, defending and voting, and comes back
 * in the last discussion.
 */
import { phase } from '../../../protocol/games/quick'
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
import type { Quick } from './state'

const toExecution = (state: Quick) => (tied(state).length ? phase.tied : phase.executing)
/**
 * Only reads the result, so judge must run in the leave step before it. A kill in deeds is
 * therefore judged on leaving news, half a night later.
 */
const unlessOver = (status: number) => (state: Quick) => (state.result === undefined ? status : phase.over)

/** Each half of a night lasts as long whoever lies awake in it: from a shorter one everybody would know that nobody does. */
const HALF_NIGHT = 18

export const phases: Phases<Quick> = {
  [phase.grabbing]: { seconds: 10, leave: deal, next: phase.roles },
  [phase.roles]: { seconds: 12, next: phase.dusk },
  [phase.dusk]: { seconds: 4, enter: nightFalls, next: phase.firstDeeds },
  [phase.firstDeeds]: { seconds: HALF_NIGHT, leave: comeTrue, next: phase.firstNews },
  [phase.firstNews]: { seconds: HALF_NIGHT, enter: informAll, leave: informLate, next: phase.morning },
  [phase.morning]: { seconds: 7, enter: morningComes, next: phase.speeches },
  [phase.speeches]: {
    seconds: 30,
    // Leaving comes before next is asked: [0, 2] becomes [2] and speeches starts again, [2]
    // becomes [] and the discussion follows.
    leave: (state) => ({ ...state, line: state.line.slice(1) }),
    next: ({ line }) => (line.length ? phase.speeches : phase.discussion),
  },
  // Nobody is named in the first fifth of the discussion.
  [phase.discussion]: {
    seconds: ({ isOpen }) => (isOpen ? 60 : 15),
    // Time runs out twice: after 15 seconds the same phase is entered again, open and with 60
    // more, and only then does it go on.
    timeUp: (state, { enter, goOn }) => (state.isOpen ? goOn(state) : enter({ ...state, isOpen: true }, phase.discussion)),
    next: toExecution,
  },
  [phase.accusing]: { seconds: 30, next: phase.defending },
  [phase.defending]: { seconds: 30, next: phase.voting },
  [phase.voting]: { seconds: 15, enter: openVote, leave: closeVote, next: phase.lastDiscussion },
  [phase.lastDiscussion]: { seconds: 30, next: toExecution },
  [phase.tied]: { seconds: 6, next: phase.executing },
  [phase.executing]: { seconds: 7, enter: execute, leave: judge, next: unlessOver(phase.deeds) },
  [phase.deeds]: { seconds: HALF_NIGHT, enter: nightFalls, leave: comeTrue, next: phase.news },
  [phase.news]: { seconds: HALF_NIGHT, enter: informAll, leave: (state) => judge(informLate(state)), next: unlessOver(phase.morning) },
  [phase.over]: { enter: (state) => addLine(state, { mType: lineTypes.event, content: resultTexts[state.result!]! }), next: phase.over },
}

/**
 * A shot by day leaves a final choice behind, which would count as this night's if it weren't
 * cleared.
 */
function nightFalls(state: Quick): Quick {
  return beginNight({ ...state, choices: {} })
}

function morningComes(state: Quick): Quick {
  const day = beginDay({ ...state, choices: {}, isOpen: false })
  // Every day somebody else begins.
  const line = living(day)
  // In round 2 with seats 0, 2, 3, 4 and 5 alive, first is 2 % 5 = 2 and the line becomes 3, 4, 5,
  // 0, 2.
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

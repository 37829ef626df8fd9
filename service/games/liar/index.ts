/*
 * Puts the liar's game together from its phases, moves, robot and views, and deals out the state
 * that it starts from. The shared course runs the steps; this adds the opening state, the calls
 * that phones make for the two moves, and how to tell who is out.
 */
import { gameH } from '../../../protocol/endpoints/gameH'
import { lucks, phase } from '../../../protocol/games/liar'
import { course } from '../course'
import type { Game } from '../game'
import { moves } from './moves'
import { outcome, overdata } from './outcome'
import { phases } from './phases'
import { robot } from './robot'
import { type Liar, seatsOf } from './state'
import { idle, view } from './view'

const steps = course<Liar>({ phases, moves, plays: (state, seat) => seatsOf(state).includes(seat) })

/** The liar's cards: play face down, claim that they are lucky, and be believed. The last one at the table wins. */
export const liar: Game<Liar> = {
  ...steps,
  start({ seats }, moment) {
    // The value is made anew for each seat. One array passed in directly would be shared by all
    // hands.
    const each = <T>(value: () => T) => Object.fromEntries(seats.map((seat) => [seat, value()]))
    const state: Liar = {
      status: phase.starting,
      round: 0,
      since: moment.now,
      until: 0,
      seed: moment.random(),
      luck: lucks[0]!,
      hands: each(() => []),
      shots: each(() => 0),
      out: [],
      turn: seats[0]!,
      plays: [],
      story: [],
    }
    return steps.enter(state, phase.luck, moment)
  },
  view,
  idle,
  outcome,
  calls: [
    [gameH.produce, 'produce'],
    [gameH.question, 'question'],
  ],
  results: [[gameH.overdata, overdata]],
  robot,
  isOut: ({ out }, seat) => out.includes(seat),
  over: phase.over,
}

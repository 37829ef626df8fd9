import { gameH } from '../../../protocol/endpoints/gameH'
import { lucks, phase } from '../../../protocol/games/liar'
import type { Game } from '../game'
import { act, playFor } from './moves'
import { outcome, overdata } from './outcome'
import { enter, goOn, phases } from './phases'
import { robot } from './robot'
import type { Liar } from './state'
import { idle, view } from './view'

/** The liar's cards: play face down, claim that they are lucky, and be believed. The last one at the table wins. */
export const liar: Game<Liar> = {
  start({ seats }, moment) {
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
    return enter(state, phase.luck, moment)
  },
  act,
  tick: (state, moment) => (state.status === phase.turns ? playFor : goOn)(state, moment),
  view,
  idle,
  outcome,
  calls: [
    [gameH.produce, 'produce'],
    [gameH.question, 'question'],
  ],
  results: [[gameH.overdata, overdata]],
  robot,
  phases,
  over: phase.over,
}

import { Refusal } from '../api'
import type { GameState, Given, Moment, Move } from './game'

/** The course of every game, run from two tables: its phases, and who may do what in them. */

/** All that a rule may know and do beside changing the state. */
export interface Play<State> extends Moment {
  /** Ends the present phase. Its row says what follows. */
  goOn(state: State): State
  /** Begins a phase out of turn. */
  enter(state: State, status: number): State
}

type Step<State> = (state: State, play: Play<State>) => State

interface PhaseRule<State> {
  /** How long it lasts. Without it, it waits for somebody. */
  seconds?: number | ((state: State, options: Moment['options']) => number)
  enter?: Step<State>
  /** Where the end of the time need not be the end of the phase. */
  timeUp?: Step<State>
  /** Also does what somebody has left undone. */
  leave?: Step<State>
  next: number | ((state: State) => number)
}
export type Phases<State> = Readonly<Record<number, PhaseRule<State>>>

/** Whose move something is, and what anybody else hears. */
export interface Who<State> {
  is(state: State, seat: number): boolean
  otherwise: string
}

interface MoveRule<State> {
  when: readonly number[]
  /** What is said at any other time. */
  otherwise?: string
  /** Without it, it is everybody's who plays. */
  who?: Who<State>
  what(state: State, seat: number, given: Given, play: Play<State>): State
}
export type Moves<State> = Readonly<Record<string, MoveRule<State>>>

interface Tables<State> {
  phases: Phases<State>
  moves: Moves<State>
  plays(state: State, seat: number): boolean
  /** What has changed since the last step without a move: time has passed, or a robot has taken over from somebody. */
  meanwhile?: Step<State>
  /** What every phase begins with. */
  always?(state: State): State
}

const unchanged = <State>(state: State) => state

export function course<State extends GameState>(tables: Tables<State>) {
  const { phases, moves, plays, meanwhile = unchanged, always = unchanged } = tables
  const playAt = (moment: Moment): Play<State> => ({
    ...moment,
    goOn: (state) => goOn(state, moment),
    enter: (state, status) => enter(state, status, moment),
  })

  function enter(before: State, status: number, moment: Moment): State {
    const { seconds = 0, enter: begin } = phases[status]!
    const entered = always({ ...before, status, since: moment.now, until: 0 })
    const state = begin ? begin(entered, playAt(moment)) : entered
    const lasts = typeof seconds === 'number' ? seconds : seconds(state, moment.options)
    return { ...state, until: lasts && moment.after(lasts) }
  }

  function goOn(state: State, moment: Moment): State {
    const { leave, next } = phases[state.status]!
    const left = leave ? leave(state, playAt(moment)) : state
    return enter(left, typeof next === 'number' ? next : next(left), moment)
  }

  function act(before: State, seat: number, { name, given }: Move, moment: Moment): State {
    const play = playAt(moment)
    const state = meanwhile(before, play)
    const rule = Object.hasOwn(moves, name) ? moves[name] : undefined
    if (!rule || !plays(state, seat)) throw new Refusal('现在不能这样做')
    if (!rule.when.includes(state.status)) throw new Refusal(rule.otherwise ?? '这个阶段已经过去了')
    if (rule.who && !rule.who.is(state, seat)) throw new Refusal(rule.who.otherwise)
    return rule.what(state, seat, given, play)
  }

  function tick(before: State, moment: Moment): State {
    const play = playAt(moment)
    const state = meanwhile(before, play)
    return (phases[state.status]!.timeUp ?? play.goOn)(state, play)
  }

  const wake = (before: State, moment: Moment): State => meanwhile(before, playAt(moment))

  return { phases, enter, act, tick, wake }
}

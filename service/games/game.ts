import type { GameState, VoteRecord } from '../../protocol/status'
import type { SeatGame } from '../../protocol/records'
import type { NewLine } from '../rooms/room'
import type { Memory, Partner, Whisper } from './talk'

/** What every running game keeps, whichever it is. All of it is plain data: a room can be written to the disk at any moment. */
export interface Phase {
  status: number
  round: number
  /** When the phase began, and when it ends by itself; 0 when it waits for somebody. In milliseconds. */
  since: number
  until: number
  /** What the last step adds to the record that everybody reads, and what it tells to some alone. */
  news?: NewLine[]
  whispers?: Omit<Whisper, 'at'>[]
}

/** All that the rules may know beside the state. The same state, move and moment always give the same next state. */
export interface Moment {
  now: number
  /** The time some seconds from now, at the pace that the service runs games. */
  after(seconds: number): number
  /** From 0 up to 1. */
  random(): number
  /** What the host has chosen for this kind of game, by name. */
  options: Readonly<Record<string, string>>
}

/** Who plays. */
export interface Table {
  /** The numbers of the seats that are taken, in order; 15 is the storyteller. */
  seats: number[]
}

/** What somebody does: the name of a move and what came with it, as texts from outside. */
export interface Move {
  name: string
  given: Readonly<Record<string, string | undefined>>
}

/** What one viewer may know. */
export interface View {
  /** The phase's own data, and whatever else the game tells beside it. */
  game: Pick<GameState, 'statusData'> & object
  /** What a seat shows to this viewer, where it shows anything special. */
  seats?: Record<number, Partial<SeatGame>>
  /** Beside the common part of the status. */
  more?: object
}

export interface Tip {
  name: string
  operation: string[]
  suggestion: string[]
}

/** How a game ended for the person on a seat. */
export interface Ending {
  role: number
  /** Who led the game was on no side and has neither won nor lost. */
  good?: boolean
  won?: boolean
  /** Was still alive when it ended. */
  alive?: boolean
  experience: number
}

/** What a finished game leaves behind: for the result board, for what people earn, and for whoever reads it again. */
export interface Outcome {
  /** Who won, in the numbers of each game. */
  result: number
  /** By seat. */
  endings: Record<number, Ending>
  /** The seats that did most for their side; -1 for none. */
  best: { good: number; evil: number }
  /** Who was who, a line for each player. */
  cards: string[]
  /** What happened in each round, and `AFTERWARDS`. */
  story: { round: number; lines: string[] }[]
}

/**
 * A game: pure functions over a plain state. They return the next state and never change the one they get.
 * A move that the rules forbid throws a `Refusal` with the reason.
 */
export interface Game<State extends Phase = Phase> {
  start(table: Table, moment: Moment): State
  /** Somebody on a seat does something. */
  act(state: State, seat: number, move: Move, moment: Moment): State
  /** The phase has reached its end. */
  tick(state: State, moment: Moment): State
  /** `seat` is the viewer's; -1 watches. Nothing secret leaves but through here. */
  view(state: State, seat: number): View
  /** Where a seat talks: at the table (0) or in a private room, and whether it may. Where a game says nothing, all talk at the table. */
  voice?(state: State, seat: number): { place: number; speaks: boolean }
  /** The votes of the days, for everybody to read. */
  votes?(state: State): VoteRecord[]
  outcome?(state: State): Outcome
  /** Whom a seat can write to privately. Where a game says nothing, there is no private chat. */
  partners?(state: State, seat: number): Partner[]
  /** Phrases for the storyteller, by the name of a role. */
  tips?(state: State): Tip[]
  /**
   * What a robot on this seat does now, if anything. It plays by the same moves as people,
   * and can `say` a `text` to all or `write` it `to` one. Where there is private chat, the assistant is a robot too.
   */
  robot(state: State, seat: number, moment: Moment, memory: Memory): Move | undefined
  /** The phase in which a game is over: the room then opens its next one. */
  over: number
}

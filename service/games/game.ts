import type { Endpoint } from '../../protocol/endpoint'
import type { AccountId, MedalNotice, SeatEntry, SeatGame } from '../../protocol/records'
import type { Price } from '../money/prices'
import type { NewLine, Story } from './record'
import type { Memory, Partner, Whisper } from './whispers'

/** What every running game keeps, whichever it is. All of it is plain data: a room can be written to the disk at any moment. */
export interface GameState {
  status: number
  round: number
  /** When the phase began, and when it ends by itself; 0 when it waits for somebody. In milliseconds. */
  since: number
  until: number
  /** When time alone changes something before that, such as a question that nobody answered. */
  wakes?: number
  /** When the first phase began. The room keeps it. */
  began?: number
  /** What the last step adds to the record, for everybody or for some seats alone, and what it writes to some privately. */
  lines?: NewLine[]
  whispers?: Omit<Whisper, 'at'>[]
  /** What whoever made the last move is answered, and nobody else hears. */
  reply?: object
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
  /** The seats on which robots sit now. */
  robots?: readonly number[]
}

/** Who plays. */
export interface Table {
  /** The numbers of the seats that are taken, in order; 15 is the storyteller. */
  seats: number[]
}

/** What came with a call, as texts from outside. */
export type Given = Readonly<Record<string, string | undefined>>

/** What somebody does: the name of a move and what came with it. */
export interface Move {
  name: string
  given: Given
}

/** What a move costs. Whoever holds the `card` gives that instead. */
interface MovePrice extends Price {
  card?: string
}

/** What one viewer may know. */
export interface View {
  /** The phase's own data, and whatever else the game tells beside it. */
  game: { statusData: object; [more: string]: unknown }
  /** What a seat shows to this viewer, where it shows anything special. */
  seats?: Record<number, Partial<SeatGame>>
  /** Beside the common part of the status. */
  more?: object
}

/** Who is heard. */
export interface Voice {
  /** Who has the word; nobody when all may speak, or none. */
  floor?: number
  /** Where this seat speaks: at the table (0) or in a private room. */
  place: number
  speaks: boolean
}

/** How a game ended for the person on a seat. */
export interface Ending {
  role: number
  /** The role as it was dealt, where a game can make somebody else of them. */
  dealt?: number
  /** Who led the game was on no side, and where everybody plays alone nobody is. */
  good?: boolean
  /** Neither true nor false for whoever led, and where nothing was decided. */
  won?: boolean
  /** The place that was reached, from 1, and the points, where a game counts them. */
  place?: number
  points?: number
  /** Was still alive when it ended. */
  alive?: boolean
  experience: number
}

/** What a finished game leaves behind: for the result board, for what people earn, and for whoever reads it again. */
export interface Outcome {
  /** Who won, and why, in the numbers of each game. */
  result: number
  reason?: number
  /** Whether whatever counts games counts this one: it was played to its end, and where somebody led it, there was a vote. */
  counts: boolean
  /** By seat. */
  endings: Record<number, Ending>
  /** The seats that did most for their side; -1 for none. */
  best?: { good: number; evil: number }
  /** Who was who, a line for each player. */
  cards?: string[]
  /** With a last part for `AFTERWARDS`. */
  story?: Story
  /** Whatever else the game's own replay tells. */
  more?: object
}

export interface RoleFace {
  name: string
  picture: string
}

/** A finished game as one viewer may read it. */
export interface Ended extends Outcome {
  /** Those who played, by seat, each with the role they had. */
  people: SeatEntry[]
  /** The viewer, unless they only watched. */
  self?: SeatEntry
  medals: MedalNotice[]
}

/** Addresses of a game. Several games can share one: each room answers as its own game says. */
export type Addressed<Answer> = readonly (readonly [at: Endpoint<never, unknown>, answer: Answer])[]

/**
 * What somebody on a seat, or watching from -1, can read beside the status. Before the game begins there is no state.
 * It is written as a method, as TypeScript lets only those stand for readers of any state in the table of a game.
 */
export type Read<State extends GameState = GameState> = Reader<State>['read']
interface Reader<State extends GameState> {
  read(state: State | undefined, seat: number, moment: Moment, memory: Memory): unknown
}

/** What the host settles for the game: options to keep under their names, and what is answered. */
export type Choose = (
  given: Given,
  table: { state: GameState; host: AccountId },
  moment: Moment,
) => { options?: Record<string, string>; answer?: object }

/** How a finished game is told. */
export type Tell = (ended: Ended) => object

/**
 * A game: pure functions over a plain state. They return the next state and never change the one they get.
 * A move that the rules forbid throws a `Refusal` with the reason.
 */
export interface Game<State extends GameState = GameState> {
  start(table: Table, moment: Moment): State
  /** How many can play with what the host has chosen, where that may be fewer than sit there. */
  most?(options: Moment['options']): number
  /** Somebody on a seat does something. */
  act(state: State, seat: number, move: Move, moment: Moment): State
  /** What a move costs, if anything. It is paid before the move is made, and not at all when the rules forbid it. */
  price?(state: State, seat: number, move: Move): MovePrice | undefined
  /** The phase has reached its end. */
  tick(state: State, moment: Moment): State
  /** The time has come at which the state `wakes`, or a robot has taken over from somebody. The phase goes on. */
  wake?(state: State, moment: Moment): State
  /** `seat` is the viewer's; -1 watches. Nothing secret leaves but through here. */
  view(state: State, seat: number, moment: Pick<Moment, 'now'>): View
  /** What the status tells while no game runs. */
  idle: View
  /** What the status tells of the host's choices, beside the room's common settings. */
  setup?(options: Moment['options']): object
  /** Where a game says nothing, all speak at the table. */
  voice?(state: State, seat: number): Voice
  /** Why a seat, or whoever watches from -1, may not say anything to everybody now, in words for the player. */
  hush?(state: State, seat: number): string | undefined
  outcome?(state: State): Outcome
  /** A role as its players read of it, where the game has roles. */
  roleFace?(role: number): RoleFace
  /** Whom a seat can write to privately. Where a game says nothing, there is no private chat. */
  partners?(state: State, seat: number): Partner[]

  /** Moves with an address of their own, by name. Where the name is empty, the `actionType` of the call is it. */
  calls?: Addressed<string>
  reads?: Addressed<Read<State>>
  choices?: Addressed<Choose>
  results?: Addressed<Tell>

  /**
   * What a robot on this seat does now, if anything. It plays by the same moves as people, but never pays,
   * and can `say` a `text` to all or `write` it `to` one. Where there is private chat, the assistant is a robot too.
   */
  robot(state: State, seat: number, moment: Moment, memory: Memory): Move | undefined
  /** Whether whoever sits there has little left to decide. When it is so for every person, nobody has to wait for the robots. */
  isOut?(state: State, seat: number): boolean
  /** All phases that it can be in, by their numbers. A room that was saved in any other begins anew. */
  phases: Readonly<Record<number, unknown>>
  /** The one in which it is over: the room then opens its next game. */
  over: number
}

/*
 * Runs a game in a loop on a clock of its own that jumps a second at a time. In each step a phase
 * whose time is up is ticked on, then the seats get a chance to move on what they may know. What
 * the game gives back goes through `take`, which sets the shared state and files lines and
 * whispers; from these `memoryOf` builds what a robot knows.
 */
import { ASSISTANT } from '../../protocol/people'
import { Refusal } from '../../service/api'
import type { Game, Moment, GameState } from '../../service/games/game'
import { type Line, mayRead } from '../../service/games/record'
import { EVIL_SIDE, type Memory, type Whisper } from '../../service/games/whispers'

/** The game itself speaks. */
const NOBODY = -1

/**
 * Robots play a whole game among themselves, without a room and without waiting: for tests and measurements.
 * `watch` sees every state on the way, `listen` hears all that is said, and what the game tells one of them.
 */
export function playOut<State extends GameState>(
  game: Game<State>,
  seats: number[],
  random: () => number,
  watch?: (state: State) => void,
  listen?: (seat: number, text: string, to?: number) => void,
  options: Moment['options'] = {},
): State {
  const moment: Moment = { now: 0, after: (seconds) => moment.now + seconds * 1000, random, options }
  let state = game.start({ seats }, moment)
  const whispers: Whisper[] = []
  const lines: Line[] = []
  const note = (line: Partial<Line>) => lines.push({ mType: 11, content: '', mId: lines.length, mRound: state.round, since: 0, ...line })
  // Lines, whispers and the reply are taken out of the state, so that they are filed once and not
  // carried on. The state is set first, since notes take their round from it.
  const take = ({ lines: noted = [], whispers: written = [], reply: _reply, ...next }: GameState) => {
    state = next as State
    noted.forEach(note)
    for (const line of written) whispers.push({ ...line, at: moment.now, round: state.round })
    watch?.(state)
    for (const { content, to } of noted) if (to?.length === 1) listen?.(NOBODY, content, to[0])
    for (const { from, to, text } of written) listen?.(from, text, to)
  }
  const isOfEvilSide = (seat: number) => game.partners?.(state, seat).some((partner) => partner.seat === EVIL_SIDE)
  /** What somebody has heard, until something happens or is said. */
  const memories = new Map<number, Memory & { state: State; said: number }>()
  function memoryOf(seat: number): Memory {
    const known = memories.get(seat)
    const said = lines.length + whispers.length
    // A memory stays good while the state is the same object and nothing was said, so it relies on
    // a change giving a new state object.
    if (known?.state === state && known.said === said) return known
    const isEvil = isOfEvilSide(seat)
    const heard = whispers.filter(({ from, to }) => from === seat || to === seat || (isEvil && to === EVIL_SIDE))
    const memory = { lines: lines.filter((line) => mayRead(seat, line)), whispers: heard, state, said }
    memories.set(seat, memory)
    return memory
  }

  function turn(seat: number) {
    const move = game.robot(state, seat, moment, memoryOf(seat))
    const { text = '', to } = move?.given ?? {}
    if (move?.name === 'say' || move?.name === 'write') listen?.(seat, text, to === undefined ? undefined : Number(to))
    // Talk goes straight into the record and leaves the state alone; other moves go through the
    // game.
    if (move?.name === 'say') note({ content: text, publicSeqId: seat })
    else if (move?.name === 'write') whispers.push({ from: seat, to: Number(to), text, at: moment.now, round: state.round })
    else if (move) take(game.act(state, seat, move, moment))
  }

  while (state.status !== game.over) {
    moment.now += 1000
    // Three hours of game time, or 10,800 steps, is the limit.
    if (moment.now > 3 * 3_600_000) throw new Error(`Round ${state.round} goes on for ever`)
    if (state.until && moment.now >= state.until) take(game.tick(state, moment))
    for (const seat of seats) {
      // A seat uses about four in ten of its chances. The status is checked again for each seat,
      // as an earlier move may have ended the game.
      if (state.status === game.over || seat === ASSISTANT || random() > 0.4) continue
      try {
        turn(seat)
      } catch (error) {
        // A refused move is dropped and the seat may try again in a later step; other errors stop
        // the run.
        if (!(error instanceof Refusal)) throw error
      }
    }
  }
  return state
}

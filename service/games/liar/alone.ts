import { phase } from '../../../protocol/games/liar'
import type { Play } from '../course'
import { moves } from './moves'
import { robot } from './robot'
import { type Liar, living } from './state'

/** Robots hear nothing at this table. */
const silence = { lines: [], whispers: [] }

/** A robot's turn, without the time that it takes for people to look at. */
function turn(state: Liar, play: Play<Liar>): Liar {
  const { name, given } = robot(state, state.turn, { ...play, after: () => play.now }, silence)!
  return moves[name]!.what(state, state.turn, given, play)
}

const isLeftToRobots = (state: Liar, { robots = [] }: Play<Liar>) =>
  living(state).every((seat) => robots.includes(seat)) && state.out.some((seat) => !robots.includes(seat))

/** Plays all further rounds at once, by the same rules, when only robots are left: nobody waits for them once the last person is out. */
export function playOn(state: Liar, play: Play<Liar>): Liar {
  if (!isLeftToRobots(state, play)) return state
  let next = state
  while (living(next).length > 1) {
    if (next.status === phase.outcome) next = play.enter(next, phase.luck)
    else next = next.status === phase.turns ? turn(next, play) : play.goOn(next)
  }
  return next
}

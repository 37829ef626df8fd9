/*
 * Chooses a robot player's move by the phase, mostly with the turns shared through
 * town/robots/player; undefined means it does nothing for now.
 */
import { converse, conspire, nominate, plead, type Turn, vote, write } from '../../town/robots/player'
import { STORYTELLER } from '../../town/town'
import { speaker } from '../moves'
import { ACCUSING, DAY, DEFENDING, NIGHT, NOMINATING, VOTING } from '../phases'
import { nightAnswer } from './night'

/** A robot that a storyteller leads through days and nights. */

const atNight: Turn = (state, seat, moment, memory) => {
  // An answer owed to the storyteller comes before any plotting.
  const answer = nightAnswer(state, seat, memory, moment.random)
  return answer ? write(STORYTELLER, answer) : conspire(state, seat, moment, memory)
}

/**
 * Goes by the same speaker as endSpeech, which refuses everybody else.
 */
const speak: Turn = (state, seat, ...more) => (speaker(state) === seat ? plead(state, seat, ...more) : undefined)

const turns: Record<number, Turn> = {
  [NIGHT]: atNight,
  [DAY]: converse,
  [NOMINATING]: nominate,
  [ACCUSING]: speak,
  [DEFENDING]: speak,
  [VOTING]: vote,
}

/**
 * Phases without an entry, such as CARDS or EXECUTING, give no move.
 */
export const player: Turn = (state, seat, moment, memory) => turns[state.status]?.(state, seat, moment, memory)

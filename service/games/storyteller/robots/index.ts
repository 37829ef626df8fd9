/*
 * Sends a robot's turn to the code for its seat: the assistant, who is asked without the moment,
 * the storyteller who leads, or a player who follows.
 */
import { ASSISTANT } from '../../../../protocol/people'
import type { Game } from '../../game'
import { assistant } from '../../town/robots/assistant'
import { STORYTELLER } from '../../town/town'
import type { ToldTown } from '../state'
import { player } from './player'
import { storyteller } from './storyteller'

export const robot: Game<ToldTown>['robot'] = (state, seat, moment, memory) => {
  if (seat === ASSISTANT) return assistant(state, memory)
  return seat === STORYTELLER ? storyteller(state, moment, memory) : player(state, seat, moment, memory)
}

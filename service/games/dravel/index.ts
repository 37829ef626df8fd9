/*
 * Puts together the one `Game` object that stands for this kind: it makes the state at the start,
 * reads the options, and leaves moves, phases, views and robots to their own modules.
 */
import { Refusal } from '../../api'
import type { Game } from '../game'
import { STORYTELLER } from '../town/town'
import { act } from './moves'
import { outcome } from './outcome'
import { partners } from './partners'
import { goOn, nobodyInside, OVER, SETUP } from './phases'
import { robot } from './robots'
import type { Dravel } from './state'
import { calls, choices, reads, results } from './calls'
import { idle, view, voice } from './view'

/** Drovask with a storyteller: people tell each other the story, the service keeps the cards, the votes and the secrets. */
export const dravel: Game<Dravel> = {
  // The storyteller has no entry in `players`; everybody else starts with role 0.
  start: ({ seats }, { now, random }) => ({
    seed: random(),
    status: SETUP,
    round: 0,
    since: now,
    until: 0,
    players: Object.fromEntries(seats.filter((seat) => seat !== STORYTELLER).map((seat) => [seat, { role: 0, shown: 0, hasVote: true }])),
    votes: [],
    rooms: nobodyInside(),
    story: [],
  }),
  act,
  // Time alone does not end the setup, so it is refused here; any other phase goes on to what
  // follows.
  tick(state, moment) {
    if (state.status === SETUP) throw new Refusal('请先配置角色')
    return goOn(state, moment)
  },
  view,
  idle,
  setup: ({ editionId = '1', fabledIds = '' }) => ({ editionId: Number(editionId), fabledIds }),
  voice,
  outcome,
  partners,
  calls,
  reads,
  choices,
  results,
  robot,
  over: OVER,
}

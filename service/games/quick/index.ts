/*
 * Puts the playable game together from parts defined elsewhere. The phase table and the move table
 * go through course, whose steps run the game, while views, prices, results and robots are added
 * beside them in one object. A game begins with the state that start makes, and moves and ticks
 * then turn one state into the next.
 */
import { phase } from '../../../protocol/games/quick'
import { chat } from '../../../protocol/endpoints/chat'
import { game } from '../../../protocol/endpoints/game'
import { gameB } from '../../../protocol/endpoints/gameB'
import { gameC } from '../../../protocol/endpoints/gameC'
import { short } from '../../../protocol/endpoints/short'
import { numberIn } from '../../api'
import { course } from '../course'
import type { Game } from '../game'
import { outcome } from '../town/outcome'
import { overdata, replay, roleFace } from '../town/results'
import { offers, priceOf } from './deal'
import { moves } from './moves'
import { phases } from './phases'
import { robot } from './robot'
import type { Quick } from './state'
import { idle, partners, view, voice } from './view'

const steps = course<Quick>({ phases, moves, plays: ({ players }, seat) => seat in players })
export const { enter } = steps

/** Drovask without a storyteller: the service deals, wakes, counts and tells. */
export const quick: Game<Quick> = {
  ...steps,
  start({ seats }, moment) {
    const state: Quick = {
      seed: moment.random(),
      status: phase.grabbing,
      round: 0,
      since: 0,
      until: 0,
      players: Object.fromEntries(seats.map((seat) => [seat, { role: 0, shown: 0, hasVote: true }])),
      votes: [],
      story: [],
      offers: offers(seats.length, moment.random),
      bought: {},
      choices: {},
      isOpen: false,
      line: [],
    }
    // The state already says grabbing, but its since and until are still 0: entering the phase is
    // what sets its end.
    return enter(state, phase.grabbing, moment)
  },
  // An offered role keeps its price even after somebody has taken it; it is grab that refuses the
  // second buyer.
  price: (state, _seat, { name, given }) =>
    name === 'grab' && state.offers.includes(numberIn(given.roleId)) ? { coins: priceOf(numberIn(given.roleId)) } : undefined,
  view,
  idle,
  // All roles of the first edition.
  setup: () => ({ editionId: 1, fabledIds: '' }),
  voice,
  outcome,
  roleFace,
  partners,
  calls: [
    [gameC.getDravelselectrole, 'grab'],
    [gameB.dravel_realnomination, 'dravelnomination'],
  ],
  reads: [[chat.DravelGameVoteDataRequest, (state) => state?.votes ?? []]],
  results: [
    [short.gameCO, overdata],
    [game.gameDuplication, replay],
  ],
  robot,
  // Compares with undefined, so a seat that doesn't exist counts as not out.
  isOut: ({ players }, seat) => players[seat]?.died !== undefined,
  over: phase.over,
}

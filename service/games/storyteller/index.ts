import { phase } from '../../../protocol/games/drovask'
import { chosenMost } from '../../catalogue/chosen'
import { course } from '../course'
import type { Game } from '../game'
import { outcome } from '../town/outcome'
import { roleFace } from '../town/results'
import { STORYTELLER } from '../town/town'
import { hasVotes } from '../town/votes'
import { calls, choices, reads, results } from './calls'
import { moves } from './moves'
import { partners } from './partners'
import { nobodyInside, partyPhases, phases } from './phases'
import { robot } from './robots'
import type { ToldTown } from './state'
import { idle, view, voice } from './view'

const TOLD = 20

const plays = ({ players }: ToldTown, seat: number) => seat in players || seat === STORYTELLER

/** Drovask with a storyteller: people tell each other the story, the service keeps the cards, the votes and the secrets. */
export const storyteller: Game<ToldTown> = {
  ...course<ToldTown>({ phases, moves, plays }),
  start: ({ seats }, { now, random }) => ({
    seed: random(),
    status: phase.casting,
    round: 0,
    since: now,
    until: 0,
    players: Object.fromEntries(seats.filter((seat) => seat !== STORYTELLER).map((seat) => [seat, { role: 0, shown: 0, hasVote: true }])),
    votes: [],
    rooms: nobodyInside(),
    story: [],
  }),
  most: chosenMost,
  view,
  idle,
  setup: ({ editionId = '1', editionVersion = '0', fabledIds = '' }) => ({
    editionId: Number(editionId),
    editionVersion: Number(editionVersion),
    fabledIds,
  }),
  voice,
  outcome(state) {
    // Whoever leads can name a winner at any time. A vote takes a table that plays.
    const told = outcome(state, hasVotes(state))
    // Whoever told a story to its end has earned more than its players.
    const experience = told.counts ? TOLD : 0
    return { ...told, endings: { ...told.endings, [STORYTELLER]: { role: 0, experience } } }
  },
  roleFace,
  partners,
  calls,
  reads,
  choices,
  results,
  robot,
  isOut: ({ players }, seat) => players[seat]?.died !== undefined,
  over: phase.over,
}

/** A story among friends: whoever leads turns day and night and calls votes as they like, and all speak at one table. */
export const party: Game<ToldTown> = {
  ...storyteller,
  ...course<ToldTown>({ phases: partyPhases, moves, plays }),
  start: (...table) => ({ ...storyteller.start(...table), free: true, rooms: [] }),
}

import type { SeatGame } from '../../../protocol/records'
import { flag } from '../../api'
import { remembered } from '../../remembered'
import { isBad, isNight, type Player, seatsOf, type Town } from './town'

/** What players know of the seats, in every game of Drovask. */

export type Seats = Record<number, Partial<SeatGame>>

/** Who died tonight is found in the morning. */
const isFound = (state: Town, { died }: Player) => died !== undefined && !(isNight(state) && died === state.round)

const inPublic = (state: Town, player: Player): Partial<SeatGame> => ({
  isDie: flag(isFound(state, player)),
  isExecuted: flag(player.executed !== undefined),
  canVote: flag(player.hasVote),
  initiateNomination: flag(player.nominated),
  isNominated: flag(player.accused),
})

/** What everybody sees of the seats. */
const seatsInPublic = remembered((state: Town): Seats =>
  Object.fromEntries(seatsOf(state).map((seat) => [seat, inPublic(state, state.players[seat]!)])),
)

/** The seats with the card that each player was shown. */
const seatsWithCards = remembered((state: Town): Seats => {
  const seats = seatsInPublic(state)
  return Object.fromEntries(
    Object.entries(state.players).map(([seat, { shown }]) => [seat, { ...seats[Number(seat)], selfRole: shown, showRole: shown }]),
  )
})

/** Players know their own card, and evil ones know each other. */
export function seatsSeen(state: Town, viewer: number): Seats {
  const { players } = state
  const seats = { ...seatsInPublic(state) }
  const self = players[viewer]
  const known = !self ? [] : isBad(self) ? seatsOf(state).filter((other) => isBad(players[other]!)) : [viewer]
  for (const seat of known) seats[seat] = seatsWithCards(state)[seat]!
  return seats
}

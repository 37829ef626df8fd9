import type { Flag, SeatGame } from '../../../protocol/records'
import { flag } from '../../api'
import { remembered } from '../../remembered'
import { isBad, isNight, type Player, seatsOf, type Town } from './town'

/** What players know of the seats, in every game of Drovask. */

export type Seats = Record<number, Partial<SeatGame>>

/** Who died tonight is found in the morning. */
const isFound = (state: Town, { died }: Player) => died !== undefined && !(isNight(state) && died === state.round)

/** A player as everybody sees them, but for death: only who was found is dead to others. */
export const inPublic = ({ executed, hasVote, nominated, accused }: Player): Partial<SeatGame> => ({
  isExecuted: flag(executed !== undefined),
  canVote: flag(hasVote),
  initiateNomination: flag(nominated),
  isNominated: flag(accused),
})

/** The same, and with the card that the player was shown. Until the player changes, these stay the same objects. */
const drawn = (isDie: Flag) =>
  remembered((player: Player) => {
    const { shown } = player
    const seen = { ...inPublic(player), isDie }
    return { seen, withCard: { ...seen, selfRole: shown, showRole: shown } }
  })
const [alive, dead] = [drawn(0), drawn(1)]

function seatOf(state: Town, seat: number) {
  const player = state.players[seat]!
  return (isFound(state, player) ? dead : alive)(player)
}

const seatsInPublic = remembered((state: Town): Seats => Object.fromEntries(seatsOf(state).map((seat) => [seat, seatOf(state, seat).seen])))

/** Players know their own card, and evil ones know each other. */
export function seatsSeen(state: Town, viewer: number): Seats {
  const { players } = state
  const seats = { ...seatsInPublic(state) }
  const self = players[viewer]
  const known = !self ? [] : isBad(self) ? seatsOf(state).filter((other) => isBad(players[other]!)) : [viewer]
  for (const seat of known) seats[seat] = seatOf(state, seat).withCard
  return seats
}

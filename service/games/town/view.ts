import type { Flag, SeatGame } from '../../../protocol/records'
import { flag } from '../../api'
import { rememberedByValue, remembered } from '../../remembered'
import { isEvil, isNight, type Player, seatsOf, type Town } from './town'

/** What players know of the seats, in every game of Drovask. */

export type Seats = Record<number, Partial<SeatGame>>

/** Who died tonight is found in the morning. */
const isFound = (round: number, { died }: Player) => died !== undefined && !(isNight({ round }) && died === round)

/** A player as everybody sees them, but for death: only who was found is dead to others. */
export const inPublic = ({ executed, hasVote, nominated, accused }: Player): Partial<SeatGame> => ({
  isExecuted: flag(executed !== undefined),
  canVote: flag(hasVote),
  initiateNomination: flag(nominated),
  isNominated: flag(accused),
})

/** A player as others see them, and as those who know the card do. Until the player changes, these stay the same objects. */
const drawn = (isDie: Flag) =>
  remembered((player: Player) => {
    const { shown } = player
    const seen = { ...inPublic(player), isDie }
    return { seen, withCard: { ...seen, selfRole: shown, showRole: shown } }
  })
const [alive, dead] = [drawn(0), drawn(1)]

/** Players know their own card, and evil ones know each other. */
const knownTo = (players: Town['players'], viewer: number) => {
  const self = players[viewer]
  if (!self) return []
  return isEvil(self) ? seatsOf({ players }).filter((other) => isEvil(players[other]!)) : [viewer]
}

/** Most moves change no player: whoever looks at the same ones in the same round sees the same object. */
const seatsBy = remembered((players: Town['players']) =>
  rememberedByValue((round: number) => {
    const all = seatsOf({ players }).map((seat) => [seat, (isFound(round, players[seat]!) ? dead : alive)(players[seat]!)] as const)
    return rememberedByValue((viewer: number): Seats => {
      const known = knownTo(players, viewer)
      return Object.fromEntries(all.map(([seat, { seen, withCard }]) => [seat, known.includes(seat) ? withCard : seen]))
    })
  }),
)
export const seatsSeen = ({ players, round }: Town, viewer: number): Readonly<Seats> => seatsBy(players)(round)(viewer)

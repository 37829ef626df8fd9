import type { SeatEntry } from '../../../protocol/records'
import type { Moment } from '../frame/moment'
import type { ResultEntry, ResultSide } from './result'

/** The last moments of a game: who somebody was, the side that has won, and all roles. */
export type Step = 'card' | 'side' | 'roles'

export const held: Record<Exclude<Step, 'roles'>, number> = { card: 4400, side: 3000 }
/** Roles come so many milliseconds after each other, and the key to the result after the last one. */
const APART = 60
const KEY = 900

const isPerson =
  ({ userBase }: SeatEntry) =>
  ({ seat }: ResultEntry) =>
    seat.userBase.korvaneId === userBase.korvaneId

/** Everybody in the order in which their roles are told: whoever was unmasked first, and evil before good. */
const order = (sides: readonly ResultSide[], first?: ResultEntry) => {
  const all = sides.flatMap(({ players }) => players)
  return first ? [first, ...all.filter((player) => player !== first)] : all
}
export const keyAfter = (sides: readonly ResultSide[]) => order(sides).length * APART + KEY

const hidden = (seat: SeatEntry) => (seat.isSelf ? {} : { user_identity: undefined })

/** Before they begin, the room gives nothing away of what has come with the result. */
export const sealed: Moment = { dress: hidden, isSealed: true, takesKeys: true }

export function momentOf(step: Step, sides: readonly ResultSide[], first?: ResultEntry): Moment {
  const evil = sides.some((side) => side.evil && side.won)
  const steps: Record<Step, Moment> = {
    card: {
      time: 'night',
      dress: (seat) => ({ ...hidden(seat), light: first && isPerson(seat)(first) ? 'won' : 'away' }),
    },
    side: {
      time: evil ? 'night' : 'day',
      dress: (seat) => {
        const side = sides.find(({ players }) => players.some(isPerson(seat)))
        return { ...hidden(seat), light: !side ? 'away' : side.won ? 'won' : 'lost' }
      },
    },
    roles: { dress: (seat) => ({ pops: Math.max(0, order(sides, first).findIndex(isPerson(seat))) * APART }) },
  }
  return { ...steps[step], isSealed: step !== 'roles', takesKeys: true }
}

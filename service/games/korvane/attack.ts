import type { AttackMark } from '../../../protocol/records'
import type { AttackPick } from '../../../protocol/status'
import { flag, Refusal } from '../../api'
import type { Play } from '../course'
import { ATTACK_PRICE } from './rulebook'
import { evilSeats, isEvil, killer, type Korvane } from './state'

/** The last knife: everybody on the evil side names the seer, and only the assassin's choice decides. */

/** In seconds. */
const LAST_WORD = 8

export const attackPrice = (state: Korvane, seat: number) => (seat === killer(state) ? 0 : ATTACK_PRICE)

/** Names somebody as the seer: a thought until it is `final`. Once the assassin's choice stands, the others have a few seconds left for theirs. */
export function nameSeer(state: Korvane, seat: number, target: number, final: boolean, { goOn, after }: Play<Korvane>): Korvane {
  if (isEvil(state, target)) throw new Refusal('不能刺杀队友')
  if (state.picks[seat]?.final) throw new Refusal('您已经选好了')
  const next = { ...state, picks: { ...state.picks, [seat]: { target, final } } }
  if (!final) return next
  if (evilSeats(state).every((other) => next.picks[other]?.final)) return goOn(next)
  return seat === killer(state) ? { ...next, until: Math.min(next.until, after(LAST_WORD)) } : next
}

/** Who takes this seat for the seer. */
export const marks = (state: Korvane, target: number): AttackMark[] =>
  Object.entries(state.picks).flatMap(([seat, pick]) =>
    pick.target === target
      ? { launchAttackSeqId: Number(seat), launchAttackRoleId: state.roles[Number(seat)]!, launchPreAttackFlag: flag(!pick.final) }
      : [],
  )

/** Whom the evil side named in the end, the assassin first: that choice counts even where it was not confirmed. */
export const attacks = (state: Korvane): AttackPick[] =>
  [...new Set([killer(state)!, ...evilSeats(state)])].map((seat) => {
    const { target, final } = state.picks[seat] ?? {}
    const stands = target !== undefined && (final || seat === killer(state))
    return {
      launchAttackSeqId: seat,
      launchAttackRoleId: state.roles[seat]!,
      acceptAttackSeqId: stands ? target : '',
      acceptAttackRoleId: stands ? state.roles[target]! : 0,
    }
  })

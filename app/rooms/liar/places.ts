import { DEAL_SECONDS, HAND } from '../../../protocol/games/liar'
import type { LiarStatus } from '../../../protocol/status'
import { livingIn } from './phases'

/** Where a seat is, seen from the middle of the table: two on each side, as the stage has them. */
export const placeOf = (seat: number) => ({
  '--x': `calc(${seat < 2 ? -295 : 295} * var(--rpx))`,
  '--y': `calc(66 * var(--rpx) + ${seat % 2} * var(--row) - var(--pile))`,
})

/** When the cards of a seat leave the deck, in seconds after the deal began: all five of one player, then the next. */
export function dealtAt(status: LiarStatus, seat: number): number[] {
  const turn = livingIn(status).findIndex(({ userGame }) => userGame.seqId === seat)
  return Array.from({ length: HAND }, (_, card) => (turn + card / HAND) * DEAL_SECONDS)
}

import { phase } from '../../../protocol/games/drovask'
import { ASSISTANT } from '../../../protocol/people'
import { isEvil, seatsOf, STORYTELLER } from '../town/town'
import { EVIL_SIDE, type Partner } from '../whispers'
import type { ToldTown } from './state'

const open = (seat: number): Partner => ({ seat, open: true })

/** Whom somebody can write to: the storyteller always, fellow evil ones in their channel, and all others while everybody speaks freely. */
export function partners(state: ToldTown, seat: number): Partner[] {
  const self = state.players[seat]
  if (state.status === phase.casting || (!self && seat !== STORYTELLER)) return []
  if (!self) return [...seatsOf(state), ASSISTANT].map(open)
  const others = seatsOf(state).filter((other) => other !== seat)
  return [
    open(STORYTELLER),
    ...(isEvil(self) ? [open(EVIL_SIDE)] : []),
    open(ASSISTANT),
    ...others.map((other) => ({ seat: other, open: state.status === phase.day })),
  ]
}

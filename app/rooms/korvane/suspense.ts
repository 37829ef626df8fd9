import { phase } from '../../../protocol/games/korvane'
import { lastMission } from './phases'
import type { KorvaneStatus } from '../../../protocol/status'

/** How long the table waits before it knows, in milliseconds since the moment began. */

/** The cards of a mission: one every 700 ms, and a pause before the last one. */
export const missionTiming = {
  turn: (card: number, cards: number) => 1300 + card * 700 + (card && card === cards - 1 ? 920 : 0),
  verdict: (cards: number) => missionTiming.turn(cards - 1, cards) + 420,
  key: 600,
}
/** The knife comes down to a face, hangs there, and drops. */
export const knifeTiming = { held: 1500, drops: 3100 }

/** So long after it began a phase says aloud what it has brought: not before the table sees it. */
export function suspense(status: Pick<KorvaneStatus, 'game'>) {
  if (status.game.status === phase.done) return missionTiming.verdict(lastMission(status)?.taskTeamNum ?? 1)
  return status.game.status === phase.attacked ? knifeTiming.drops : 0
}

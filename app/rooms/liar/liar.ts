/*
 * Describes the liar's card game to the shared room code as one object: where status and result
 * are fetched, and how a status turns into tip, sounds, music and seat looks.
 */
import * as API from '@/api'
import { phase } from '../../../protocol/games/liar'
import type { LiarStatus } from '../../../protocol/status'
import type { RoomGame } from '../game'
import { resultFrom, statusFrom } from '../session/asking'
import { dress } from './dress'
import { cuesOf, MUSIC, tipOf } from './phases'

/** The room of the liar's cards. */
export const liar: RoomGame<LiarStatus> = {
  kind: 'game_liar',
  status: statusFrom((poll) => API.gameH.gameS(poll)),
  result: resultFrom((gameId) => API.gameH.overdata({ gameId })),
  running: [phase.starting, phase.over],
  // Derived from the given status alone; music is undefined up to and including the waiting phase.
  scene: (status) => ({
    tip: tipOf(status),
    micStaysOpen: true,
    // Only turns are counted down: everything else is short.
    until: status.game.status === phase.turns ? undefined : 0,
    music: status.game.status > phase.waiting ? MUSIC : undefined,
  }),
  cues: cuesOf,
  sounds: 'gamehMusic',
  guide: '/pages/affair/StrategyC/Strategy',
  dress,
}

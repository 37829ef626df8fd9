import * as API from '@/api'
import type { LiarStatus } from '../../../protocol/status'
import type { RoomGame } from '../game'
import { resultFrom, statusFrom } from '../session/asking'

/** The liar's cards. */
export const liar: RoomGame<LiarStatus> = {
  kind: 'game_liar',
  look: statusFrom((poll) => API.gameH.gameS(poll)),
  result: resultFrom((gameId) => API.gameH.overdata({ gameId })),
  running: [1500, 8000],
}

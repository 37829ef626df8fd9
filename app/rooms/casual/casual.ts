import * as API from '@/api'
import type { CasualStatus } from '../../../protocol/status'
import type { RoomGame } from '../game'
import { resultFrom, statusFrom } from '../session/asking'

/** The party room, where a storyteller leads by hand. */
export const casual: RoomGame<CasualStatus> = {
  kind: 'game_leisure',
  look: statusFrom((poll) => API.gameE.gameES(poll)),
  result: resultFrom((gameId) => API.short.gameBO({ gameId })),
  running: [3000, 15_000],
}

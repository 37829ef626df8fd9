import * as API from '@/api'
import type { CasualStatus } from '../../../protocol/status'
import { storyteller } from '../dravel/storyteller'
import type { RoomGame } from '../game'
import { resultFrom, statusFrom } from '../session/asking'

/** The party room: a story among friends, led by hand by whoever sits in the moon. */
export const casual: RoomGame<CasualStatus> = {
  ...storyteller,
  kind: 'game_leisure',
  look: statusFrom((poll) => API.gameE.gameES(poll)),
  result: resultFrom((gameId) => API.short.gameBO({ gameId })),
}

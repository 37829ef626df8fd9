import * as API from '@/api'
import { LEADER } from '../../../protocol/rooms'
import type { PartyStatus } from '../../../protocol/status'
import { storyteller } from '../storyteller/storyteller'
import { HOST } from '../frame/look'
import type { RoomGame } from '../game'
import { resultFrom, statusFrom } from '../session/asking'

/** The party room: a story among friends, led by hand by whoever sits in the moon. */
export const party: RoomGame<PartyStatus> = {
  ...storyteller,
  kind: 'game_leisure',
  status: statusFrom((poll) => API.gameE.gameES(poll)),
  result: resultFrom((gameId) => API.short.gameBO({ gameId })),
  /** The tag of the host, for seats where a role or the storyteller's label stands in the place that otherwise says so. */
  dress: ({ isHost, userGame }, { game }) =>
    isHost && (game.status > storyteller.running[0] || userGame.seqId === LEADER) ? { tags: [HOST] } : undefined,
}

import * as API from '@/api'
import type { KorvaneStatus } from '../../../protocol/status'
import type { RoomGame } from '../game'
import { resultFrom, statusFrom } from '../session/asking'

/** The rooms of Korvane play one game: aloud, with the Lancelots, in writing, and face to face. */
const korvane = {
  result: resultFrom((gameId) => API.short.gameO({ gameId, lastMId: 0 })),
  running: [3000, 19_000],
} satisfies Partial<RoomGame<KorvaneStatus>>

export const voiceRoom: RoomGame<KorvaneStatus> = { ...korvane, kind: 'game_krv', look: statusFrom((poll) => API.short.gameS(poll)) }
export const lancelotRoom: RoomGame<KorvaneStatus> = { ...korvane, kind: 'game_krv_lan', look: statusFrom((poll) => API.short.gameLansStatus(poll)) }
export const textRoom: RoomGame<KorvaneStatus> = { ...korvane, kind: 'game_krv_text', look: statusFrom((poll) => API.gameD.gameSB(poll)) }
export const tableRoom: RoomGame<KorvaneStatus> = { ...korvane, kind: 'game_krv_offline', look: statusFrom((poll) => API.gameF.gameS({ ...poll, lastMId: 0 })) }

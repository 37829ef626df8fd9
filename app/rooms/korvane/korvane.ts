import * as API from '@/api'
import { phase } from '../../../protocol/games/korvane'
import type { SeatEntry } from '../../../protocol/records'
import type { KorvaneStatus } from '../../../protocol/status'
import type { RoomGame } from '../game'
import { resultFrom, statusFrom } from '../session/asking'
import { dress } from './dress'
import LineUp from './LineUp.vue'
import { cuesOf, panelOf, tipOf } from './phases'
import { tableCues } from './night'
import { hush } from './talk'
import { roleCard } from './roles'

/** The rooms of Korvane play one game: aloud, with the Lancelots, in writing, and face to face. */
const korvane = {
  result: resultFrom((gameId) => API.short.gameO({ gameId, lastMId: 0 })),
  running: [phase.starting, phase.over],
  scene: (status: KorvaneStatus) => ({ tip: tipOf(status), panel: panelOf(status) }),
  cues: cuesOf,
  dress: (seat: SeatEntry, status: KorvaneStatus) => dress(seat, status),
  role: roleCard,
  setup: LineUp,
  guide: '/pages/affair/Strategy/Strategy',
} satisfies Partial<RoomGame<KorvaneStatus>>

export const voiceRoom: RoomGame<KorvaneStatus> = { ...korvane, kind: 'game_krv', look: statusFrom((poll) => API.short.gameS(poll)) }
export const lancelotRoom: RoomGame<KorvaneStatus> = { ...korvane, kind: 'game_krv_lan', look: statusFrom((poll) => API.short.gameLansStatus(poll)) }
export const textRoom: RoomGame<KorvaneStatus> = { ...korvane, kind: 'game_krv_text', look: statusFrom((poll) => API.gameD.gameSB(poll)), hush }
export const tableRoom: RoomGame<KorvaneStatus> = {
  ...korvane,
  kind: 'game_krv_offline',
  look: statusFrom((poll) => API.gameF.gameS({ ...poll, lastMId: 0 })),
  // Nobody is hurried there.
  scene: (status) => ({ ...korvane.scene(status), until: 0 }),
  cues: tableCues,
}

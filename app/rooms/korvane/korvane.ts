/*
 * Describes four rooms that share one base object and differ in their kind, in the request that
 * fetches their status and in a few extras. A fetched status yields the tip and panel through
 * phases, the sounds through cues and the look of a seat through dress. Each room spreads the base
 * first, so what it names afterwards replaces the shared entry.
 */
import * as API from '@/api'
import { phase } from '../../../protocol/games/korvane'
import type { KorvaneStatus } from '../../../protocol/status'
import { called } from '../seats'
import type { Announcement, RoomGame } from '../game'
import { resultFrom, statusFrom } from '../session/asking'
import { cuesOf } from './cues'
import { dress } from './dress'
import LineUp from './LineUp.vue'
import { captainOf, panelOf, tipOf } from './phases'
import { tableCues } from './night'
import { changedBefore } from './sides'
import { suspense } from './suspense'
import { hush } from './speeches'

/** The rooms of Korvane play one game: aloud, with the Lancelots, in writing, and face to face. */
const korvane = {
  result: resultFrom((gameId) => API.short.gameO({ gameId, lastMId: 0 })),
  running: [phase.starting, phase.over],
  scene: (status: KorvaneStatus) => ({ tip: tipOf(status), panel: panelOf(status) }),
  cues: cuesOf,
  sounds: 'gameMusic',
  suspense,
  dress,
  setup: LineUp,
  guide: '/pages/affair/Strategy/Strategy',
  lesson: '/pages/game/game_krv/tutorial',
} satisfies Partial<RoomGame<KorvaneStatus>>

/** What is announced over the table: who is the next captain, and that two have changed sides. */
function announcement(now: KorvaneStatus, before: KorvaneStatus): Announcement | undefined {
  // Speaks only on the step into the team phase; later statuses of the same phase stay silent.
  if (now.game.status !== phase.team || before.game.status === phase.team) return undefined
  const captain = captainOf(now)
  // A change of sides is looked up only when the round has moved on, so a further captain in the
  // same round does not bring the news again.
  const changed = now.game.round !== before.game.round && changedBefore(now, now.game.round)
  return { text: `${changed ? '兰斯洛特互换阵营\n' : ''}${called(captain)}是队长`, seats: [captain], own: '请选择队员' }
}

export const voiceRoom: RoomGame<KorvaneStatus> = { ...korvane, kind: 'game_krv', status: statusFrom((poll) => API.short.gameS(poll)) }
export const lancelotRoom: RoomGame<KorvaneStatus> = {
  ...korvane,
  announcement,
  kind: 'game_krv_lan',
  status: statusFrom((poll) => API.short.gameLansStatus(poll)),
}
export const textRoom: RoomGame<KorvaneStatus> = {
  ...korvane,
  announcement,
  kind: 'game_krv_text',
  status: statusFrom((poll) => API.gameD.gameSB(poll)),
  hush,
}
/**
 * The lastMId of 0 stands after the spread and so replaces the one in the poll. In the cards phase
 * the scene swaps the shared panel 'role' for 'night'; in other phases that condition is false and
 * spreads nothing.
 */
export const tableRoom: RoomGame<KorvaneStatus> = {
  ...korvane,
  kind: 'game_krv_offline',
  status: statusFrom((poll) => API.gameF.gameS({ ...poll, lastMId: 0 })),
  // No countdown: around one table nobody is hurried.
  scene: (status) => ({ ...korvane.scene(status), until: 0, ...(status.game.status === phase.cards && { panel: 'night' }) }),
  cues: tableCues,
  inStep: true,
}

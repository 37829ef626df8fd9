import * as API from '@/api'
import { isDone } from '@/api/granted'
import { phase } from '../../../protocol/games/quick'
import type { QuickStatus } from '../../../protocol/status'
import { called } from '../seats'
import { counted, execution, morning, shot } from '../town/announcements'
import { cue } from '../town/phases'
import type { Announcement, RoomGame } from '../game'
import { FORGOTTEN, KICKED, resultFrom } from '../session/asking'
import { phases, timeOf, tipOf } from './phases'

const panels: Record<number, string> = { [phase.grabbing]: 'grab', [phase.roles]: 'role', [phase.voting]: 'vote' }

/** The panel that opens by itself. At night it is what the player's own card can do; by day the hunter opens his when he wants. */
function panelOf({ game, bolSpectator }: QuickStatus) {
  if (game.skill && game.round % 2) return 'skill'
  return bolSpectator && game.status !== phase.voting ? undefined : panels[game.status]
}

/** What is said of a day that executes nobody. */
function spared({ game: { status, statusData } }: QuickStatus): Announcement | undefined {
  const seats = statusData.roundPkData
  if (status === phase.tied) return { text: `${seats.map(called).join('、')}票数相同`, seats }
  return status === phase.executing && statusData.roundExecutionSeqId === '' ? { text: '今天无人被处决' } : undefined
}

/** What is announced in the town. The phases already say it aloud. */
function announcementOf(now: QuickStatus, before: QuickStatus): Announcement | undefined {
  const dead = now.game.statusData.roundNightDieSeqId
  if (dead !== '' && before.game.statusData.roundNightDieSeqId === '') return morning(now, [dead])
  const death = execution(now, before) ?? (before.game.status === phase.discussion ? shot(now, before) : undefined)
  if (death || now.game.status === before.game.status) return death
  return before.game.status === phase.voting ? counted(now) : spared(now)
}

/** Drovask without a storyteller. */
export const quick: RoomGame<QuickStatus> = {
  kind: 'game_dvn_ai',
  /** The quick room asks the main host, which tells a removal by flags. */
  async status({ gameId, version }) {
    const { error, ...status } = await API.game_dvn.gameDvnAi({ gId: gameId, version })
    if (status.bolActiveKickOut === 1) return { removed: KICKED }
    if (status.bolKickOut === 1) return { removed: FORGOTTEN }
    return isDone({ error }) ? { status: status as QuickStatus } : undefined
  },
  result: resultFrom((gameId) => API.short.gameCO({ gameId })),
  running: [phase.roles, phase.over],
  guide: '/pages/affair/guide/index',

  scene(status) {
    const time = timeOf(status)
    return {
      tip: tipOf(status),
      until: status.game.statusData.currentSpeakerEndTime || status.game.overTime,
      time,
      panel: panelOf(status),
      music: time === 'night' ? '_doc/gameMusic/night_background_music.mp3' : undefined,
    }
  },

  announcement: (now, before) => {
    const told = announcementOf(now, before)
    return told && { ...told, cues: undefined }
  },

  sounds: 'gamecMusic',
  /** Whoever just came in hears nothing of what began before. */
  cues: (now, before) => (!before || now.game.status === before.game.status ? [] : (phases[now.game.status]?.cues?.(now) ?? []).map(cue)),
}

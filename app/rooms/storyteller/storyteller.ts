import * as API from '@/api'
import { phase } from '../../../protocol/games/drovask'
import type { StorytellerStatus } from '../../../protocol/status'
import type { Daytime, RoomGame } from '../game'
import { resultFrom, statusFrom } from '../session/asking'
import { announcementOf } from '../town/announcements'
import { cue, phases, tipOf } from '../town/phases'

const daybreak: Record<Daytime, string[]> = { night: ['night'], day: ['day', 'xiaoniao'] }
/** The phases in which everybody hears that day or night has come. */
const turning: number[] = [phase.roles, phase.day, phase.night]

const timeOf = ({ game }: StorytellerStatus): Daytime => {
  // Rounds count half days, so the story ends in the light of its last one.
  if (game.status === phase.over) return game.round % 2 ? 'night' : 'day'
  return phases[game.status]?.time ?? 'day'
}

/** What opens by itself: the storyteller casts the play, players read their card and vote. Who leads the vote sees the tally instead. */
function panelOf({ game, storyPlayer, bolSpectator }: StorytellerStatus) {
  const leads = storyPlayer?.isSelf === 1
  if (game.status === phase.casting && leads) return 'cast'
  if (game.status === phase.roles && !leads && !bolSpectator) return 'role'
  return game.status === phase.voting && !leads ? 'vote' : undefined
}

/** Drovask with a storyteller. */
export const storyteller: RoomGame<StorytellerStatus> = {
  kind: 'game_dvn',
  status: statusFrom((poll) => API.my_game.gameDvn(poll)),
  result: resultFrom((gameId) => API.gameB.real_overdata({ gameId })),
  running: [phase.casting, phase.over],
  guide: '/pages/affair/guide/index',

  scene(status) {
    const { status: now, statusData, overTime } = status.game
    const time = timeOf(status)
    return {
      tip: tipOf(now, statusData.roundLastNominationData),
      until: statusData.currentSpeakerEndTime || overTime,
      time,
      panel: panelOf(status),
      music: time === 'night' && now < phase.over ? '_doc/gameMusic/night_background_music.mp3' : undefined,
    }
  },

  cues(now, before) {
    const { status, statusData } = now.game
    if (status === before?.game.status) return []
    const turned = turning.includes(status) && (!before || timeOf(now) !== timeOf(before))
    return [...(turned ? daybreak[timeOf(now)] : []), ...(phases[status]?.cues?.(statusData.roundLastNominationData) ?? [])].map(cue)
  },

  sounds: 'gamecMusic',
  announcement: announcementOf,
}

import { mic, useAgora } from '@/store/agora'
import { useBoard } from '@/store/board'
import { useGameDvn } from '@/store/game_dvn'
import { useMyGame } from '@/store/my_game'
import { serverSeconds } from '@/utils/clock'
import { isSame } from '@/utils/same'
import type { StorytellerStatus } from '../../../protocol/status'
import { cue, phase, phases, tipOf } from './phases'
import { IDENTITIES, STORY } from './result'
import { channelOf, channelsOf } from './subRooms'

/** What the storyteller's room does with each status, once the room's store has the common part. */

function beginPhase({ status, statusData }: StorytellerStatus['game']) {
  const [room, dvn, voice] = [useMyGame(), useGameDvn(), useAgora()]
  const { currentSpeakerSeqId: speaker, currentSpeakerEndTime: endTime, roundLastNominationData: nomination } = statusData
  const { time, cues } = phases[status] ?? {}

  if (status <= phase.starting) dvn.resetGame()
  // The last result stands until the next game begins.
  if (status > phase.waiting && status < phase.over) room.setGameOverData(undefined)
  // A phone that slept through the start still has the end of the last game in its record.
  if (status === phase.roles) [IDENTITIES, STORY].forEach(room.deleteTypeProcessList)
  if (status === phase.over) voice.pauseBackgroundMusic()
  if (time) dvn.setDayOrNight(time)
  // A speech that is over by now is not announced any more.
  if (speaker === '' || endTime > serverSeconds()) room.setGameTip(tipOf(status, nomination) ?? room.gameTip)

  voice.setCurrentSpeakerSeqId(speaker === '' ? -1 : speaker)
  if (speaker === '') {
    voice.setMicroPhone(mic.off)
    voice.setSubscribeAudioStatus('all')
  } else room.setCountdown({ startTime: 0, endTime })
  if (cues) void voice.playEffectOne(cues(nomination).map(cue))
}

/** Takes the player's voice to the private room where their seat is, and back: also when the game ends. */
function syncSubRooms(members: Record<string, number[]>) {
  const [{ roomId, isStart, gameSelf }, voice] = [useMyGame(), useAgora()]
  const channels = isStart ? channelsOf(roomId, members) : []
  if (!isSame(channels, voice.channelList)) voice.setChannelList(channels)
  const own = channelOf(roomId, channels, gameSelf?.userGame.seqId ?? -1)
  if (own.channel_id !== voice.channelSelf.channel_id) void voice.setJoinChannelSelf(own)
}

/** What a status calls for and didn't arrive is fetched again with the next poll, even when nothing else is new. */
const orLookAgain = (arrived: boolean) => arrived || useMyGame().lookAgain()

export function gameStatus(status: StorytellerStatus, before: { gameStatus: number }) {
  const [{ isStoryteller, set_fabled_ids, refreshVotes }, { game, zroom, user }] = [useGameDvn(), status]
  set_fabled_ids(zroom.fabledIds)
  void useBoard().set_current_board_id(zroom.editionId).then(orLookAgain)
  useAgora().setMuteSpeech(user.userGame.canSpeak === 0 && !isStoryteller)
  if (game.status !== before.gameStatus) beginPhase(game)
  if (game.status === phase.voting) void refreshVotes().then(orLookAgain)
  syncSubRooms(status.subChannelList)
}

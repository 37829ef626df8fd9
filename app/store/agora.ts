import { defineStore } from 'pinia'
import { markRaw } from 'vue'
import * as API from '@/api'
import { quietly } from '@/api/granted'
import { confirm } from '@/components/kit/dialogs'
import { toast } from '@/components/kit/toast'
import type { VoiceEngine } from '@/platform/voice'
import { createEngine } from '@/platform/voice/engine'
import { accompany, type RoomNow } from '@/rooms/session/companions'
import { roomSettings } from '@/rooms/session/kept'
import { isSame } from '@/utils/same'
import type { SeatEntry } from '../../protocol/records'
import { kindsByRoute } from '../../protocol/rooms'
import { useMyPublic } from './my_public'

/** The microphone as the room's button shows it, and two wishes that end in one of these. */
export const mic = {
  off: 0,
  on: 1,
  banned: 2,
  /** Somebody else has the word. */
  notMyTurn: 3,
  /** The ban is over: off again. */
  lifted: 4,
  /** Off and on again, for a phone that slept. */
  restore: 5,
} as const
type MicrophoneCode = (typeof mic)[keyof typeof mic]

/** A voice channel: that of a room, named by the room's number alone, or a private room of it. */
interface VoiceChannelEntry {
  name: string
  icon: string
  channel_id: number | string
  /** The seats in a private room. */
  seq_array: number[]
}
const NO_VOICES = '这个浏览器不支持语音聊天，可以打字交流'
const nowhere: VoiceChannelEntry = { name: '', icon: '', channel_id: '', seq_array: [] }

/** What decides about the player's microphone. When any of it changes, whoever may speak begins with a closed one. */
interface Turn {
  /** The phase, or the game where microphones stay open all through it. */
  during: number
  floor: number
  maySpeak: boolean
  isMuted: boolean
  isWatching: boolean
}

const state = () => ({
  rtc: undefined as VoiceEngine | undefined,
  microPhone: mic.off as MicrophoneCode,
  /** The service forbids this player to speak. */
  muteSpeech: false,
  /** The phone lends its microphone, as far as it is known. */
  mayRecord: true,
  isChannelSwitching: false,
  /** The player speaks from another window: here they neither hear nor are heard. */
  isElsewhere: false,
  /** Where the player is, or is going. */
  channelSelf: nowhere,
  /** Whom the player hears: "all", "none", "self" (nobody, while speaking), or one player's public number. */
  subscribeAudioStatus: 'all' as string | number,
  /** What the room last said about the player's voice. */
  turn: undefined as Turn | undefined,
  selfVolume: { self: 0 },
  elseVolume: {} as Record<number, number>,
  remoteUserVolume: 100,
})

// Timers and counters of this store alone.
let restoring: ReturnType<typeof setTimeout> | undefined
/** Changes with every way into a channel or out of one: what an earlier one still brings is dropped. */
let move = 0
/** The voices of the rooms. */
export const useAgora = defineStore('agora', {
  state,

  getters: {
    /** Nobody can hear the player, whatever they tap: they may still write. */
    isVoiceless: ({ rtc, mayRecord, muteSpeech }) => !rtc || !mayRecord || muteSpeech,
    /** How loudly everybody speaks: the player under `self`, the others under their public number. */
    allVolume: ({ selfVolume, elseVolume }): Record<string, number> => ({ ...elseVolume, ...selfVolume }),
    /** How loudly somebody speaks; 0 while they are silent. */
    volumeOf(): (player: SeatEntry) => number {
      const { allVolume } = this
      return ({ isSelf, userBase }) => allVolume[isSelf ? 'self' : userBase.korvaneId] ?? 0
    },
  },

  actions: {
    setRtc(rtc: VoiceEngine) {
      this.rtc = markRaw(rtc)
    },
    setSelfVolume(volume: number) {
      if (volume !== this.selfVolume.self) this.selfVolume = { self: volume }
    },
    /** Without volumes everybody is silent. */
    setElseVolume(volumes?: Record<number, number> | 0) {
      this.elseVolume = volumes || {}
    },

    // The channel

    initRtc() {
      const engine = this.rtc ?? createEngine()
      if (engine) this.setRtc(engine)
    },
    monitoringRtc() {
      this.rtc?.listen({
        onVolumes: (own, others) => {
          this.setSelfVolume(this.microPhone === mic.on ? own : 0)
          // Nothing is drawn anew while nobody speaks.
          if (!isSame(others, this.elseVolume)) this.setElseVolume(others)
        },
        onMicrophoneLost: () => this.microphoneFailed(),
        onElsewhere: () => void this.goneElsewhere(),
      })
    },
    removeAllListeners() {
      this.rtc?.listen({})
    },

    /** Lets the player into a channel, unless said otherwise the one they are in; nothing when it isn't theirs. */
    async getToken(channel?: number | string) {
      const channelName = channel ?? this.channelSelf.channel_id
      const { korvaneId: uid } = useMyPublic()
      const reply = uid && (await quietly(API.user.getAgoraToken({ uid, channelName })))
      return (reply && reply.accessToken) || undefined
    },

    async joinChannel(channel_id: number | string) {
      if (!channel_id) return
      if (!this.rtc) {
        // Said on the way into the room, not with every channel in it.
        if (!this.channelSelf.channel_id) toast(NO_VOICES)
        this.channelSelf = { ...nowhere, channel_id }
        return
      }
      const own = ++move
      // Nobody comes into a new channel with an open microphone.
      if (this.microPhone === mic.on) this.setMicroPhone(mic.off)
      this.isChannelSwitching = true
      this.isElsewhere = false
      this.channelSelf = { ...nowhere, channel_id }
      const joining = this.rtc.joinChannel(() => this.getToken(channel_id))
      this.initStore()
      const joined = await joining
      if (own !== move) return
      this.isChannelSwitching = false
      if (!joined) toast('语音连接失败，正在重试')
    },
    leaveChannel() {
      move++
      this.rtc?.leaveChannel()
      this.channelSelf = nowhere
      this.isChannelSwitching = this.isElsewhere = false
    },
    /** The voice has gone with the player to another window. They may take it back, now or when they want to speak here. */
    async goneElsewhere() {
      const own = move
      if (this.microPhone === mic.on) this.setMicroPhone(mic.off)
      this.isElsewhere = true
      this.setElseVolume()
      const text = '你在另一个窗口里进了这个房间，声音从那里走，这里听不到也说不了话。'
      if ((await confirm({ title: '语音已转到另一个窗口', text, ok: '转回这里', cancel: '知道了' })) && own === move)
        await this.joinChannel(this.channelSelf.channel_id)
    },
    /** Goes to a channel. Whoever is in the room's own one already stays there; a private room is always entered anew. */
    async setJoinChannelSelf(entry: VoiceChannelEntry) {
      const { channel_id } = entry
      if (!channel_id || (channel_id === this.channelSelf.channel_id && typeof channel_id === 'number')) return
      if (this.isElsewhere) return void (this.channelSelf = entry)
      await this.joinChannel(channel_id)
      if (this.channelSelf.channel_id === channel_id) this.channelSelf = entry
    },

    // The microphone

    setMicroPhone(asked: MicrophoneCode) {
      const next = this.muteSpeech && asked !== mic.lifted ? mic.banned : asked
      if (next === this.microPhone && next !== mic.restore) return
      if (next === mic.on && !this.rtc) return toast(NO_VOICES)
      if (next === mic.on && this.isChannelSwitching) return toast('正在切换频道，请稍候')
      if (next === mic.on && this.isElsewhere) return void this.goneElsewhere()
      clearTimeout(restoring)
      if (next === mic.restore) {
        void this.rtc?.enableLocalAudio(false)
        restoring = setTimeout(() => this.microPhone === mic.on && this.openMicrophone(), 100)
        return
      }
      this.microPhone = next === mic.lifted ? mic.off : next
      if (next === mic.on) return this.openMicrophone()
      this.selfVolume = { self: 0 }
      void this.rtc?.enableLocalAudio(false)
      if (this.muteSpeech) toast('您已经被禁用发言')
    },
    openMicrophone() {
      this.rtc?.enableLocalAudio(true).catch(() => this.microphoneFailed())
    },
    microphoneFailed() {
      if (this.microPhone !== mic.on) return
      this.mayRecord = false
      this.setMicroPhone(mic.off)
      toast('麦克风打不开，请检查是否被其他应用占用')
    },
    /** Follows the room: turns, bans and private rooms reach the voice here and nowhere else. Opening is up to the player. */
    follow({ roomId, gameId, phase, scene, self, isWatching }: RoomNow) {
      const { floor, maySpeak, place, micStaysOpen } = scene
      const channel_id = place ? `${roomId}-${place}` : roomId
      if (channel_id !== this.channelSelf.channel_id) void this.setJoinChannelSelf({ ...nowhere, channel_id })
      const isMuted = self?.userGame.canSpeak === 0 && !maySpeak
      this.setMuteSpeech(isMuted)
      const turn = { during: micStaysOpen ? gameId : phase, floor, maySpeak, isMuted, isWatching }
      if (isSame(turn, this.turn)) return
      this.turn = turn
      if (!maySpeak) this.setMicroPhone(isWatching ? mic.off : mic.notMyTurn)
      // Whoever may always speak isn't interrupted by the turns of others.
      else if (floor < 0 || this.microPhone === mic.notMyTurn) this.setMicroPhone(mic.off)
    },
    setMuteSpeech(muted: boolean) {
      if (muted === this.muteSpeech) return
      this.muteSpeech = muted
      this.setMicroPhone(muted ? mic.banned : mic.lifted)
    },

    // Hearing

    setSubscribeAudioStatus(whom: string | number) {
      if (String(whom) === String(this.subscribeAudioStatus)) return
      this.subscribeAudioStatus = whom
      if (Number(whom)) this.rtc?.muteRemoteAudioStream(Number(whom), false)
      else this.rtc?.muteAllRemoteAudioStreams(whom !== 'all')
    },
    /** Silences a player for this phone alone. */
    setUserMute({ korvaneId, isBool }: { korvaneId: number | string; isBool: boolean }) {
      this.rtc?.adjustUserPlaybackSignalVolume(Number(korvaneId), isBool ? 0 : 100)
    },
    setRemoteUserVolumeState(volume: number) {
      this.remoteUserVolume = volume
      this.rtc?.adjustPlaybackSignalVolume(volume)
    },
    /** Applies what this phone keeps for the room: how loud voices are, and whom the player doesn't want to hear. */
    initStore() {
      const { callVolume, userMuteMap = {} } = roomSettings()
      this.setRemoteUserVolumeState(callVolume)
      for (const [korvaneId, isBool] of Object.entries(userMuteMap)) if (Number(korvaneId) > 0) this.setUserMute({ korvaneId, isBool })
    },
  },
})

/** The voice goes with the player into every room and ends with it, whichever way it is left. */
accompany({
  enter({ gameName, roomId }) {
    const voice = useAgora()
    voice.initStore()
    if (kindsByRoute[gameName].silent) return
    voice.initRtc()
    voice.monitoringRtc()
    return voice.setJoinChannelSelf({ ...nowhere, channel_id: roomId })
  },
  follow(now) {
    const voice = useAgora()
    if (voice.channelSelf.channel_id) voice.follow(now)
  },
  leave() {
    const voice = useAgora()
    voice.setMuteSpeech(false)
    voice.setMicroPhone(mic.off)
    voice.turn = undefined
    voice.setSubscribeAudioStatus('all')
    voice.setElseVolume()
    voice.removeAllListeners()
    voice.leaveChannel()
  },
})

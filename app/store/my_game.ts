import { defineStore } from 'pinia'
import { markRaw } from 'vue'
import * as API from '@/api'
import { shows } from '@/api/changed'
import { granted, isDone, quietly } from '@/api/granted'
import { confirm } from '@/components/kit/dialogs'
import { toast } from '@/components/kit/toast'
import { connected, listening } from '@/connection'
import { storage } from '@/platform/storage'
import type { RoomGame, Scene } from '@/rooms/game'
import { arrive, takeArrival } from '@/rooms/session/arrival'
import { newest, withChanges } from '@/rooms/session/changes'
import { follow, goIn, goOut, type Place } from '@/rooms/session/companions'
import { createEnding } from '@/rooms/session/ending'
import { hangRoom } from '@/rooms/session/hanging'
import { kindOf } from '@/rooms/session/kinds'
import { closeRoomPage, isCovered, openRoomPage } from '@/rooms/session/page'
import { followGame, OFFLINE, roomAt } from '@/rooms/session/waysIn'
import { createPolls, soon } from '@/rooms/session/polls'
import { sceneOf } from '@/rooms/session/scene'
import { emptyRoom } from '@/rooms/session/emptyRoom'
import { type GameNotes, newRoomSettings, type RoomSettings, roomSettings } from '@/rooms/session/kept'
import { newLines, type ProcessLine } from '@/rooms/session/record'
import { STARTING, WAITING } from '../../protocol/games/phases'
import type { Seat, SeatEntry } from '../../protocol/records'
import { kindsByRoute, type RoomRoute } from '../../protocol/rooms'
import type { RoomChanges } from '../../protocol/socket'
import type { RoomBackground, RoomStatus } from '../../protocol/status'
import { mic, useAgora } from './agora'
import { useDoor } from './door'
import { useFeed } from './feed'
import { useGame } from './game'
import { useRoads } from './roads'

/** So many milliseconds without an answer pass before a phone asks that hears of changes by itself: then polls only catch what got lost. */
const CALM = 30_000

/** What a room shows before its first status. It stays the same object, so nothing is drawn anew. */
const none: never[] = []

const storedId = (key: string) => Number(storage.get(key)) || 0

const state = () => ({
  ...emptyRoom(),
  gameId: storedId('gameId'),
  roomId: storedId('roomId'),
  rooomStorageInfo: roomSettings(),
  gameStorageInfo: storage.get<GameNotes>('gameStorageInfo') ?? ({} as GameNotes),
  /** Invitations sent: the game and the friend. */
  shareOverList: [] as string[],
})

// The timers and requests of this store. Nobody else starts or ends them.
const polls = createPolls()
/** When the service last answered a phone that hears of changes. Any other asks again at every turn. */
let upToDate = 0
const ending = createEnding()
/** The last way out. A way in waits for it: if the two overtook each other, whoever came straight back would be put out again. */
let leaving: Promise<unknown> = Promise.resolve()
export const whenOut = () => leaving

/** The room that the player is in, from the door to the last game. */
export const useMyGame = defineStore('my_game', {
  state,

  getters: {
    // The newest status, by the names that the rooms know
    seats: ({ status }): readonly Seat[] => status?.userList.user ?? none,
    self: ({ status }): SeatEntry | undefined => status?.user,
    isHost: ({ status }) => status?.user.isHost === 1,
    leader: ({ status }): SeatEntry | undefined => status?.storyPlayer,
    isWatching: ({ status }) => status?.bolSpectator === 1,
    spectators: ({ status }) => status?.spectatorNum ?? 0,
    /** How many can play, and how many seats are meant to be taken. */
    size: ({ status }) => status?.zroom.roleConfig.max ?? 10,
    locked: ({ status }): string[] => status?.zroom.lockSeats ?? none,
    background: ({ status }) => status?.zroom.backGroundIndex ?? 1,
    backgrounds: ({ status }): RoomBackground[] => status?.zroom.hostBackGroundList ?? none,
    isPrivate: ({ status }) => status?.zroom.type === 1,
    /** The phase; 0 until the first status. */
    phase: ({ status }) => status?.game.status ?? 0,
    round: ({ status }) => status?.game.round ?? 0,
    isRunning({ status, played }): boolean {
      const [after, over] = played?.running ?? [STARTING, Infinity]
      return Boolean(status && status.game.status > after && status.game.status < over)
    },
    /** A game has begun: from its start animation on. */
    isPlaying: ({ status, played }) =>
      Boolean(status && status.game.status > WAITING && status.game.status < (played?.running[1] ?? Infinity)),
    scene: ({ status, played, gameName }): Scene => sceneOf(played?.kind === gameName ? played : undefined, status),
    /** The player has the word alone. */
    isMyTurn(): boolean {
      return this.scene.floor >= 0 && this.scene.floor === this.self?.userGame.seqId
    },
  },

  actions: {
    pushShareOverList(invitation: string) {
      this.shareOverList.push(invitation)
    },
    pushProcessList(...lines: ProcessLine[]) {
      this.record.push(...lines)
    },

    // What this phone keeps

    setGameId(id: number) {
      if (id === this.gameId) return
      if (id && this.gameId) {
        this.gameStorageInfo = {}
        storage.remove('gameStorageInfo')
      }
      this.gameId = id
      this.firstRequest = false
      storage.set('gameId', id || undefined)
    },
    setRoomId(id: number) {
      if (id === this.roomId) return
      this.roomId = id
      storage.set('roomId', id || undefined)
      if (id) this.setRoooStorageInfo({ ...newRoomSettings, userMuteMap: undefined })
    },
    setRoooStorageInfo(change: Partial<RoomSettings>) {
      this.rooomStorageInfo = { ...this.rooomStorageInfo, ...change }
      storage.set('rooomStorageInfo', this.rooomStorageInfo)
    },
    setGameStorageInfo(change: GameNotes) {
      this.gameStorageInfo = { ...this.gameStorageInfo, ...change }
      storage.set('gameStorageInfo', this.gameStorageInfo)
    },

    /** A room's page is there: after one of the roads here, after a reload, or by its address alone. */
    async enterRoom(place: Place, game: RoomGame) {
      if (this.roomId !== place.roomId) {
        await useRoads().joinGame(roomAt(place))
        if (this.roomId !== place.roomId) return closeRoomPage()
      }
      this.gameName = place.gameName
      this.played = markRaw(game)
      useGame().setInGame(true)
      useGame().setHangingRoom()
      goIn({ ...place, gameId: this.gameId })
      this.startGameStatusPolling()
    },

    // In the room

    startGameStatusPolling(gameId?: number) {
      this.stopGameStatusPolling()
      if (gameId) this.setGameId(gameId)
      this.firstRequest = false
      const arrival = takeArrival(this.gameId)
      if (arrival) this.applyStatus(arrival)
      polls.start(async (anew) => {
        if (!this.gameName) return this.stopGameStatusPolling()
        const hears = listening.value && connected.value
        if (anew || !hears) upToDate = 0
        if (this.firstRequest && this.version && Date.now() - upToDate < CALM) return
        const asked = hears ? Date.now() : 0
        // Whoever hears of changes hears of gifts and comments, too.
        if (!upToDate) void this.gameCommonMessage()
        if (await this.refreshStatus()) upToDate = asked
      })
    },
    stopGameStatusPolling() {
      polls.stop()
    },

    /** Answers once the room shows what an own action did. Word of it mostly overtakes the answer, or follows at once. */
    async reachVersion(version: number) {
      const { gameId } = this
      // Whoever is only just coming in reads all of it anyway.
      const isThere = () => !this.firstRequest || this.version >= version || this.gameId !== gameId
      if (listening.value && !isThere()) await soon(isThere)
      if (!isThere()) await this.refreshStatus()
      if (upToDate) upToDate = isThere() ? Date.now() : 0
    },

    /** One status poll. Answers whether the service did. */
    async refreshStatus(): Promise<boolean> {
      const { played, gameId, firstRequest, version } = this
      if (!played || !gameId) return false
      const answer = await polls.answer(played.status({ gameId, version: firstRequest ? version : undefined }).then((told) => ({ told })))
      const told = answer?.told
      if (told && 'removed' in told) {
        this.clearGameStore()
        toast(told.removed)
      } else if (told && (!this.firstRequest || told.status.version > this.version)) this.applyStatus(told.status)
      return Boolean(answer)
    },

    /** The service has told what is different now. Whoever missed something before asks for all of it. */
    hearChanges(told: RoomChanges) {
      if (told.gId !== this.gameId) return
      const isNext = this.firstRequest && told.from === this.version
      // Gifts and comments are told once, and no status brings them again.
      if (told.feed && !isNext) void this.gameCommonMessage()
      if (!this.status || !this.firstRequest) return
      if (!isNext) return void this.refreshStatus()
      if (told.feed) useFeed().take(told.feed)
      this.applyStatus(withChanges(this.status, told))
    },

    /** Polls bring only what is new. The next one brings all of it, for whoever missed something that went with it. */
    lookAgain() {
      this.version = 0
    },

    applyStatus(status: RoomStatus) {
      const { zroom } = status
      const kind = kindOf({ zType: zroom.zType, gType: zroom.gameType })
      // Nobody is torn away from their result or the cashier: the next look at the room finds the change again.
      if (kind && kind.route !== this.gameName) return isCovered() ? this.lookAgain() : void this.changeKind(kind.route)
      const wasPlaying = this.isPlaying
      this.status = markRaw(newest(this.status, status))
      if (!this.isWatching) this.wantsSeat = false
      this.version = status.version
      this.firstRequest = true
      if (this.isPlaying && !wasPlaying) {
        this.result = undefined
        this.record = []
      }
      this.pushProcessList(...newLines(status.msgList.msg, this.lastGameMsgId))
      this.lastGameMsgId = Math.max(this.lastGameMsgId, status.lastMId)
      follow(this)
      if (status.nextGId && status.nextGId !== this.gameId) void this.finishGame(status.nextGId)
    },
    /** The room plays something else from now on, and has another page for it. Neither page can read what the other game tells. */
    async changeKind(gameName: RoomRoute) {
      const { gameId, roomId, gameName: before } = this
      this.gameName = gameName
      this.status = undefined
      this.result = undefined
      this.record = []
      this.lastGameMsgId = 0
      this.lookAgain()
      // Whoever is elsewhere finds it when they come back.
      if (useGame().hangRoomBool) return
      this.stopGameStatusPolling()
      if ((await openRoomPage({ gameName, gameId, roomId })) || this.roomId !== roomId) return
      this.gameName = before
      this.startGameStatusPolling()
    },

    /** One poll for gifts and comments. */
    async gameCommonMessage() {
      const { gameId } = this
      if (!gameId) return
      const reply = await polls.answer(quietly(API.my_game.gameMessage({ gameId, lastMId: useFeed().lastMsgId })))
      if (reply) useFeed().take(reply.data)
    },

    /** A game is over: its result, then the room's next game. */
    async finishGame(nextGId: number) {
      const { played, gameId } = this
      if (!played) return
      await ending.run(gameId, {
        tell: async () => {
          const result = await played.result(gameId)
          if (this.gameId !== gameId) return false
          this.result = result
          for (const medal of result?.medalCompleteList ?? []) useGame().pushWaitMedalArr(medal)
          return true
        },
        goOn: () => this.joinNewGame(nextGId),
      })
    },

    async joinNewGame(gId: number) {
      const { gameName, roomId } = this
      if (!gameName) return
      const reply = await followGame(gameName, gId, this)
      if (this.roomId !== roomId) return
      if (isDone(reply)) return this.startGameStatusPolling(reply?.gId || gId)
      // The old game leads here again.
      this.lookAgain()
      if (reply) toast(reply.error.usermsg || '加入新的游戏失败')
    },

    // Out of the room

    /** The page is left, or (without `navigate`) was closed. */
    async quitGame(navigate = true) {
      const { gameId, roomId, isRunning, isWatching } = this
      if (!gameId) return
      // At a party a story goes on with another storyteller.
      const passesOn = isRunning && this.gameName && kindsByRoute[this.gameName].leader === 'anybody' && this.leader?.isSelf === 1
      if (passesOn && navigate && !(await confirm({ text: '故事还没讲完，离开后由别人接着说。确定离开？' }))) return
      if (isRunning && !isWatching && !passesOn) return this.keepSeat(navigate)
      // Nobody hears or sees a room whose page has gone, whatever the service says.
      if (!navigate) this.clearGameStore(false)
      useDoor().progressGame = false
      useDoor().appOpenZoomId = 0
      const asked = API.game.submitAction({ actionType: isWatching ? 'spectateout' : 'leave', gId: gameId })
      leaving = asked.catch(() => {})
      if (!navigate) await leaving
      else if ((await granted(asked, '游戏中不可以退出房间', OFFLINE)) && this.roomId === roomId) this.clearGameStore()
    },

    /** A running game keeps the seats of its players, also of whoever wants to leave or has closed the page. */
    keepSeat(isHere: boolean) {
      // Whoever can't leave the table can at least be quiet.
      if (this.scene.micStaysOpen) useAgora().setMicroPhone(mic.off)
      // The dead may look around elsewhere: the room stays open, and its result waits for them.
      if (isHere) return this.self?.userGame.isDie ? hangRoom(this) : toast('游戏中不可以退出房间')
      this.clearGameStore(false)
      useDoor().progressGame = true
    },

    /** Forgets the room, whichever way it was left, and takes the player off its page. */
    clearGameStore(navigate = true) {
      this.stopGameStatusPolling()
      ending.forget()
      this.setGameId(0)
      this.setRoomId(0)
      this.$patch((held) => void Object.assign(held, emptyRoom()))
      useFeed().$reset()
      useGame().setInGame(false)
      useGame().setHangingRoom()
      goOut()
      if (navigate) closeRoomPage()
    },
  },
})

shows.room = (version) => useMyGame().reachVersion(version)
shows.entered = arrive

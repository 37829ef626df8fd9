import { defineStore } from 'pinia'
import * as API from '@/api'
import { granted, isDone, reasonIn } from '@/api/granted'
import { toast } from '@/components/kit/toast'
import type { Place } from '@/rooms/session/companions'
import { leaveHangingRoom } from '@/rooms/session/hanging'
import { kindOf, type Room } from '@/rooms/session/kinds'
import { expectRoom, openRoomPage } from '@/rooms/session/page'
import { askForSeat, OFFLINE, placeIn, takeLook, takeSeat } from '@/rooms/session/waysIn'
import type { Zroom } from '../../protocol/records'
import type { ApiReply } from '../../protocol/replies'
import type { Opening } from '../../protocol/roomKind'
import { createRoom, quickMatch, type RoomRoute } from '../../protocol/rooms'
import { useDoor } from './door'
import { useMyGame, whenOut } from './my_game'

/** The roads into a room: a quick match, a room of one's own, a number, a list. */
export const useRoads = defineStore('roads', {
  actions: {
    /** Whether the player may go to a room. One that stayed open has to be left first. */
    async passGate(zId?: number): Promise<boolean> {
      return (await useDoor().validateBeforeGame()) && leaveHangingRoom(useMyGame(), zId)
    },

    async fastGame(key: keyof typeof quickMatch) {
      if (key !== 'game_krv_tow') expectRoom(key)
      await this.openGame(quickMatch[key])
    },
    async createGame({ gameRouter, gameNum }: { gameRouter: RoomRoute; gameNum: number | string }) {
      expectRoom(gameRouter)
      const opening = createRoom[gameRouter]
      await this.openGame(opening?.fastType ? { ...opening, fastType: Number(gameNum) } : opening)
    },
    async openGame(opening: Opening | undefined) {
      if (!opening) return toast('游戏类型不存在')
      if (!(await this.passGate())) return
      await whenOut()
      await this.follow(API.game.quickGame(opening), '加入房间失败')
    },
    /** Answers whether there is such a room. */
    async searchGame(zId: number | string): Promise<boolean> {
      return (await useDoor().validateBeforeGame()) && this.follow(API.game.roomAction({ actionType: 'search', zId }), '搜索失败')
    },
    /** Goes to the room that the service names. Answers whether it named one. */
    async follow(asked: Promise<ApiReply<{ zroom: Zroom }>>, failure: string): Promise<boolean> {
      const reply = await granted(asked, failure, OFFLINE)
      if (!reply?.zroom) return false
      const { gameType, ...room } = reply.zroom
      // A number that leads nowhere costs nobody the room that stayed open.
      if (await leaveHangingRoom(useMyGame(), room.zId)) await this.sit({ ...room, gType: gameType }, Boolean(reply.changed?.entered))
      return true
    },

    async joinGame(room: Room) {
      if (await this.passGate(room.zId)) await this.sit(room)
    },
    async spectateGame(room: Room) {
      if (await this.passGate(room.zId)) await this.watch(room)
    },
    /** Takes a seat, unless the player has one already. Where there is none they watch, and read why. */
    async sit(room: Room, isSeated = false) {
      const kind = kindOf(room)
      if (!kind) return toast('房间类型不存在')
      expectRoom(kind.route)
      await whenOut()
      const reply = isSeated ? undefined : await askForSeat(room).catch(() => undefined)
      const wantsSeat = !isSeated && !isDone(reply)
      const place = wantsSeat ? await takeLook(room) : placeIn(room, kind.route, reply?.gId)
      if (!place) return
      if (wantsSeat && reply) toast(`${reasonIn(reply)}，先观战一局`, 3000)
      await this.comeIn(place, wantsSeat)
    },
    async watch(room: Room) {
      if (!kindOf(room)) return toast('房间类型不存在')
      await whenOut()
      const place = await takeLook(room)
      if (place) await this.comeIn(place)
    },
    /** From a room to a seat in another one. Whoever gets none stays where they are; the answer tells. */
    async changeRoom(zId: number): Promise<boolean> {
      if (!(await useDoor().validateBeforeGame())) return false
      const found = await granted(API.game.roomAction({ actionType: 'search', zId }), '加入房间失败', OFFLINE)
      const place = found?.zroom && (await takeSeat({ ...found.zroom, gType: found.zroom.gameType }))
      if (place) await this.comeIn(place)
      return Boolean(place)
    },
    async comeIn(place: Place, wantsSeat = false) {
      const here = useMyGame()
      if (here.roomId && here.roomId !== place.roomId) here.clearGameStore(false)
      here.setGameId(place.gameId)
      here.setRoomId(place.roomId)
      here.wantsSeat = wantsSeat
      if (await openRoomPage(place)) return
      toast('房间打开失败，请检查网络后重试')
      useDoor().progressGame = false
      await here.quitGame(false)
    },
  },
})

import * as API from '@/api'
import { granted, isDone } from '@/api/granted'
import { kindsByRoute, type RoomRoute } from '../../../protocol/rooms'
import type { Place } from './companions'
import { kindOf, type Room } from './kinds'

/** The ways into a room: onto a seat, or among those who watch. Each answers where the player is then. */

export const OFFLINE = '当前无网络，请检查后重试'

export const placeIn = (room: Room, gameName: RoomRoute, gId = room.gId): Place => ({ gameName, gameId: gId || room.gId, roomId: room.zId })

export const askForSeat = (room: Room) => API.game.submitAction({ actionType: kindOf(room)!.join, gId: room.gId, source: room.source ?? 1 })

/** Takes a free seat, or says why there is none. */
export async function takeSeat(room: Room): Promise<Place | undefined> {
  const kind = kindOf(room)
  const reply = kind && (await granted(askForSeat(room), '加入房间失败', OFFLINE))
  return reply && placeIn(room, kind.route, reply.gId)
}

export async function takeLook(room: Room): Promise<Place | undefined> {
  const kind = kindOf(room)
  const reply =
    kind &&
    (await granted(API.game.submitAction({ actionType: 'spectate', gId: room.gId, source: room.source ?? 1 }), '加入房间失败', OFFLINE))
  return reply && placeIn(room, kind!.route, reply.gId)
}

/** A room that only its page's address names. */
export function roomAt({ gameName, gameId, roomId }: Place): Room {
  const { zType, gameType: gType } = kindsByRoute[gameName]
  return { gId: gameId, zId: roomId, zType, gType }
}

/** The room's next game: on a seat, or watching as before. Whoever found no seat in the last one takes one now, if any is free. */
export async function followGame(route: RoomRoute, gId: number, { isWatching, wantsSeat }: { isWatching: boolean; wantsSeat: boolean }) {
  const ask = (actionType: 'spectate' | 'join' | 'draveljoin') =>
    API.game.submitAction({ actionType, gId, source: 1 }).catch(() => undefined)
  const seated = isWatching && !wantsSeat ? undefined : await ask(kindsByRoute[route].join)
  return isWatching && !isDone(seated) ? ask('spectate') : seated
}

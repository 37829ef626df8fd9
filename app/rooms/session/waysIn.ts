import * as API from '@/api'
import { granted, quietly } from '@/api/granted'
import { kindsByRoute, type RoomRoute } from '../../../protocol/rooms'
import type { Place } from './companions'
import { kindOf, type Room } from './kinds'

/** The ways into a room: onto a seat, or among those who watch. Each answers where the player is then. */

export const OFFLINE = '当前无网络，请检查后重试'

export const placeIn = (room: Room, gameName: RoomRoute, gId = room.gId): Place => ({ gameName, gameId: gId || room.gId, roomId: room.zId })

/** Takes a free seat. With `heard` the player reads why there is none. */
export async function takeSeat(room: Room, heard = false): Promise<Place | undefined> {
  const kind = kindOf(room)
  const asked = kind && API.game.submitAction({ actionType: kind.join, gId: room.gId, source: room.source ?? 1 })
  const reply = asked && (await (heard ? granted(asked, '加入房间失败', OFFLINE) : quietly(asked)))
  return reply && placeIn(room, kind!.route, reply.gId)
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

/** The room's next game, on a seat or watching as before. */
export const followGame = (route: RoomRoute, gId: number, watches: boolean) =>
  API.game.submitAction({ actionType: watches ? 'spectate' : kindsByRoute[route].join, gId, source: 1 }).catch(() => undefined)

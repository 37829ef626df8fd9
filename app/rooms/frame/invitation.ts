import { config } from '@/config'
import type { Shared } from '@/platform/share'
import { kindsByRoute } from '../../../protocol/rooms'
import type { RoomView } from './useRoom'

/** The link into a room. It names who sent it by their public number, and itself by the time, so that it is followed once. */
const roomShareLink = (roomId: number, typeNmae: string, korvaneId?: number) =>
  `${config.shareHref}?${new URLSearchParams({ uId: String(korvaneId ?? ''), roomId: String(roomId), typeNmae, t: String(Date.now()) })}`

/** An invitation into a room, as other apps show it. */
export function invitation({ kind, room }: Pick<RoomView, 'kind' | 'room'>, korvaneId?: number): Shared {
  const { title, text, typeNmae } = kindsByRoute[kind].invitation
  return { title, text: `房间号${room.number}，${text(room.size)}`, url: roomShareLink(room.number, typeNmae, korvaneId) }
}

/** Whether friends can be asked in now: some tables let nobody into the middle of a game. */
export const mayInvite = ({ kind, game }: Pick<RoomView, 'kind' | 'game'>) => !(game.isRunning && kindsByRoute[kind].closes)

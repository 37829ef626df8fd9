import { config } from '@/config'
import type { Shared } from '@/platform/share'
import { useMyPublic } from '@/store/my_public'
import { kindsByRoute } from '../../../protocol/rooms'
import type { RoomView } from './useRoom'

/** The link into a room. It names who sends it by their public number, and itself by the time, so that it is followed once. */
function roomShareLink(roomId: number, typeNmae: string) {
  const { korvaneId = '' } = useMyPublic()
  return `${config.shareHref}?${new URLSearchParams({ uId: String(korvaneId), roomId: String(roomId), typeNmae, t: String(Date.now()) })}`
}

/** An invitation into a room, as other apps show it. */
export function roomInvitation({ kind, room }: Pick<RoomView, 'kind' | 'room'>): Shared {
  const { title, text, typeNmae } = kindsByRoute[kind].invitation
  return { title, text: `房间号${room.number}，${text(room.size)}`, url: roomShareLink(room.number, typeNmae) }
}

/** Whether friends can be asked in now: some tables let nobody into the middle of a game. */
export const mayInvite = ({ kind, game }: Pick<RoomView, 'kind' | 'game'>) => !(game.isRunning && kindsByRoute[kind].closes)

import * as API from '@/api'
import { granted } from '@/api/granted'
import { confirm } from '@/components/kit/dialogs'
import { useGame } from '@/store/game'
import type { SeatEntry } from '../../../protocol/records'
import type { RoomRoute } from '../../../protocol/rooms'
import { closeRoomPage, openRoomPage } from './page'

/** A hanging room stays open while its player looks at other pages: a badge floats above them and leads back. */
interface OpenRoom {
  gameName: RoomRoute | ''
  gameId: number
  roomId: number
  leader?: SeatEntry
  isWatching: boolean
  clearGameStore(navigate: boolean): void
}

export function hangRoom({ gameId: gId, roomId: zId, leader }: OpenRoom) {
  useGame().setHangingRoom({ gId, zId, logo: leader?.userBase.cdnPortraitUrl ?? '', title: leader?.userBase.nickName ?? '' })
  closeRoomPage()
}

export const returnToRoom = ({ gameName, gameId, roomId }: OpenRoom) => (gameName ? openRoomPage({ gameName, gameId, roomId }) : false)

/** Leaves the hanging room before the player goes to another one, if they agree: nobody is in two rooms. Answers whether the way is free. */
export async function leaveHangingRoom(room: OpenRoom, next?: number): Promise<boolean> {
  const { hangingRoom } = useGame()
  if (!hangingRoom || hangingRoom.zId === next) return true
  const { zId } = hangingRoom
  if (!(await confirm({ title: '离开之前的房间？', text: `你还在房间${zId}里。去别的房间之前，要先离开那里。`, ok: '离开' }))) return false
  if (!(await granted(API.game.submitAction({ actionType: room.isWatching ? 'spectateout' : 'leave', gId: room.gameId })))) return false
  room.clearGameStore(false)
  return true
}

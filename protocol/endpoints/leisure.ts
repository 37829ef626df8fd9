import { main } from '../endpoint'
import type { RoomCard } from '../records'

export interface PartyRoomCard extends RoomCard {
  roomPic: string
  roomName: string
  hotPoint: number
  userCount: number
}

/** Party rooms. */
export const leisure = {
  /** 1 of people one follows, 2 hot ones. */
  Amuseroomlist: main<{ page: number; firendStatus: 1 | 2 }, { zroomList: PartyRoomCard[] }>('GET /z/Amuseroomlist'),
}

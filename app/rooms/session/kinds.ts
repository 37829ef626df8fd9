import { type RoomTypeCode, roomKinds } from '../../../protocol/rooms'

/** A room as lists, links and replies name it. */
export interface Room {
  gId: number
  zId: number
  gType?: number
  zType?: number
  /** Which road led there. */
  source?: number
}

/** The kind of a room; nothing for one that this app doesn't know. */
export function kindOf({ zType, gType }: Pick<Room, 'zType' | 'gType'>) {
  const type = `${zType}_${gType}`
  return type in roomKinds ? roomKinds[type as RoomTypeCode] : undefined
}

import { type RoomTypeCode, roomKinds } from '../../protocol/rooms'

/** The kind that a creator or a quick match asks for; what is not said is the first of its family. */
export function kindAsked(zType: string | number, gameType: string | number = 1): RoomTypeCode | undefined {
  const code = `${zType}_${gameType}`
  return Object.hasOwn(roomKinds, code) ? (code as RoomTypeCode) : undefined
}

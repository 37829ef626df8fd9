import { type RoomTypeCode, roomKinds } from '../../protocol/rooms'
import { Refusal } from '../api'

const isKind = (code: string): code is RoomTypeCode => Object.hasOwn(roomKinds, code)

/** The kind that a creator or a quick match asks for; what is not said is the first of its family. */
export function kindAsked(zType: string | number, gameType: string | number = 1): RoomTypeCode {
  const code = `${zType}_${gameType}`
  if (!isKind(code)) throw new Refusal('房间类型不存在')
  return code
}

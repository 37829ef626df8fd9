import { storage } from '@/platform/storage'

/** What this phone keeps of the room: how loud it is, and whom the player doesn't want to hear. */
export interface RoomSettings {
  callVolume: number
  soundEffectVolume: number
  userMuteMap?: Record<number, boolean>
}
export const newRoomSettings: RoomSettings = { callVolume: 100, soundEffectVolume: 100 }
export const roomSettings = (): RoomSettings => ({ ...newRoomSettings, ...storage.get<Partial<RoomSettings>>('rooomStorageInfo') })

/** What it keeps of one game: how many free comments are left, and what the player noted about others, by public number. */
export interface GameNotes {
  [gameId: `${number}`]: { freeDanmuCount: number }
  userRoleMark?: Record<number, number | ''>
  userStateTags?: Record<number, Record<number, 0 | 1>>
  userMarkTags?: Record<number, { id: number; name: string; image: string }[]>
}

import type { RoomTypeCode } from '../../protocol/rooms'

/** What the service knows of a kind of room beside its game. */
export interface Kind {
  zType: number
  gameType: number
  name: string
  /** Seats at the table, without the storyteller's. */
  table: number
  /** How many may play, and how many a new room is set to, by the variant that its creator chose. */
  players: { min: number; max: number; variants: [first: number, second: number] }
  /** Who sits apart and leads: always the host, or whoever takes the seat. */
  storyteller?: 'host' | 'anybody'
  /** Robots stop coming when so many play; without it they fill the room. */
  company?: number
}

export const kinds: Record<RoomTypeCode, Kind> = {
  '0_1': { zType: 0, gameType: 1, name: 'Korvane语音', table: 10, players: { min: 5, max: 10, variants: [6, 10] } },
  '0_2': { zType: 0, gameType: 2, name: 'Korvane面杀', table: 10, players: { min: 5, max: 10, variants: [6, 10] } },
  '0_3': { zType: 0, gameType: 3, name: 'Korvane文字', table: 10, players: { min: 5, max: 10, variants: [6, 10] } },
  '1_1': { zType: 1, gameType: 1, name: 'Korvane兰斯洛特', table: 10, players: { min: 8, max: 10, variants: [8, 10] } },
  '2_1': { zType: 2, gameType: 1, name: 'Drovask说书人', table: 12, players: { min: 5, max: 12, variants: [12, 12] }, storyteller: 'host', company: 8 },
  '2_2': { zType: 2, gameType: 2, name: 'Drovask快速局', table: 12, players: { min: 5, max: 12, variants: [8, 12] } },
  '2_4': { zType: 2, gameType: 4, name: '娱乐派对', table: 12, players: { min: 4, max: 12, variants: [12, 12] }, storyteller: 'anybody', company: 8 },
  '3_1': { zType: 3, gameType: 1, name: '谎言牌局', table: 4, players: { min: 2, max: 4, variants: [4, 4] } },
}

/** The storyteller's seat. */
export const LEADER = 15
/** The "seat" of whoever only watches. */
export const WATCHING = -1

/** The kind that a creator or a quick match asks for; what is not said is the first of its family. */
export function kindAsked(zType: string | number, gameType: string | number = 1): RoomTypeCode | undefined {
  const code = `${zType}_${gameType}`
  return Object.hasOwn(kinds, code) ? (code as RoomTypeCode) : undefined
}

import { LEADER } from '@/rooms/session/session'
import type { VoiceChannelEntry } from '@/store/agora'

/** The private rooms of the town, by the number that the service knows them by. The storyteller needs no place. */
export const subRooms = [
  { name: '酒馆', icon: 'beer', places: 2 },
  { name: '厨房', icon: 'kitchen', places: 2 },
  { name: '大教堂', icon: 'church', places: 4 },
  { name: '红磨坊', icon: 'mill', places: 4 },
  { name: '小树屋', icon: 'tree', places: 4 },
  { name: '图书馆', icon: 'library', places: 4 },
] as const
export type SubRoomIcon = (typeof subRooms)[number]['icon']

/** Whose numbers stand on a room's door. */
export const guests = (seats: number[]) => seats.filter((seat) => seat !== LEADER)
export const isFull = (place: number, seats: number[]) => guests(seats).length >= (subRooms[place]?.places ?? 0)

/** The voice channels of the private rooms, with who is in them. */
export const channelsOf = (roomId: number, members: Record<string, number[]>): VoiceChannelEntry[] =>
  Object.keys(members)
    .map(Number)
    .sort((a, b) => a - b)
    .slice(0, subRooms.length)
    .map((number, place) => ({ ...subRooms[place]!, channel_id: `${roomId}-${number}`, seq_array: members[number]!.map(Number) }))

/** The room's own channel, where everybody hears everybody. */
const townSquare = (roomId: number): VoiceChannelEntry => ({ name: '', icon: '', channel_id: roomId, seq_array: [] })

export const channelOf = (roomId: number, channels: VoiceChannelEntry[], seat: number): VoiceChannelEntry =>
  channels.find(({ seq_array }) => seq_array.includes(seat)) ?? townSquare(roomId)

/** The service's number of a private room; nothing for the room's own channel. */
export const subRoomNumber = ({ channel_id }: Pick<VoiceChannelEntry, 'channel_id'>) => Number(String(channel_id).split('-')[1]) || undefined

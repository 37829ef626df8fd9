import { LEADER } from '@/rooms/session/session'

/** The private rooms of the town, by the number that the service knows them by. The storyteller needs no place. */
const subRooms = [
  { name: '酒馆', icon: 'beer', places: 2 },
  { name: '厨房', icon: 'kitchen', places: 2 },
  { name: '大教堂', icon: 'church', places: 4 },
  { name: '红磨坊', icon: 'mill', places: 4 },
  { name: '小树屋', icon: 'tree', places: 4 },
  { name: '图书馆', icon: 'library', places: 4 },
] as const
export type SubRoomIcon = (typeof subRooms)[number]['icon']

export interface SubRoom {
  number: number
  name: string
  icon: SubRoomIcon
  places: number
  /** Who is inside. */
  seats: number[]
}

/** Whose numbers stand on a room's door. */
export const guests = (seats: number[]) => seats.filter((seat) => seat !== LEADER)
export const isFull = ({ places, seats }: SubRoom) => guests(seats).length >= places

export const subRoomsOf = (members: Record<string, number[]> = {}): SubRoom[] =>
  Object.keys(members)
    .map(Number)
    .sort((a, b) => a - b)
    .slice(0, subRooms.length)
    .map((number, at) => ({ ...subRooms[at]!, number, seats: members[number]!.map(Number) }))

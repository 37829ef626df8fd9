import { privateRooms } from '../../../protocol/games/drovask'
import { LEADER } from '../../../protocol/rooms'

/** What stands on the doors of the private rooms. */
const icons = ['beer', 'kitchen', 'church', 'mill', 'tree', 'library'] as const
export type SubRoomIcon = (typeof icons)[number]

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
    .slice(0, privateRooms.length)
    .map((number, at) => ({ ...privateRooms[at]!, icon: icons[at]!, number, seats: members[number]!.map(Number) }))

import type { ArtName } from '@/components/art/Art.vue'
import type { ChatMessage } from '../../../protocol/records'

/** A room as an invitation shows it. */
interface InvitedTo {
  name: string
  art: ArtName
}

/** By family and kind of the room; the first that fits. */
const rooms: [fits: (room: ChatMessage) => boolean, room: InvitedTo][] = [
  [({ ztype }) => Number(ztype) === 3, { name: 'zado', art: 'cards' }],
  [({ game_type }) => game_type === 1, { name: 'Korvane', art: 'shield' }],
  [({ game_type, zroom_game_type }) => game_type === 2 && zroom_game_type === 4, { name: '娱乐房', art: 'sofa' }],
  [({ game_type }) => game_type === 2, { name: 'Drovask', art: 'imp-pale' }],
]
export const roomOf = (message: ChatMessage): InvitedTo => rooms.find(([fits]) => fits(message))?.[1] ?? { name: '', art: 'door' }

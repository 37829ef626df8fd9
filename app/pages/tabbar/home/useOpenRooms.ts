import { toast } from '@/components/kit/toast'
import { useDoor } from '@/store/door'
import type { RoomRoute } from '../../../../protocol/rooms'

export const sayLater = () => toast('即将开放，先玩玩别的吧')

/** The tiles of games on the home tab: which can be played, and which open later. */
export function useOpenRooms() {
  const door = useDoor()
  const isSoon = ({ route }: { route: RoomRoute }) => !door.isOpen(route)
  /** What can be played stands first. */
  const openFirst = <Tile extends { route: RoomRoute }>(tiles: Tile[]) => [
    ...tiles.filter((tile) => !isSoon(tile)),
    ...tiles.filter(isSoon),
  ]
  return { isSoon, openFirst }
}

import * as API from '@/api'
import { granted } from '@/api/granted'
import type { Switch } from '../../../protocol/roomKind'
import type { RoomView } from './useRoom'

/** Changes what the room plays. Its people come along; the answer tells whether it was done. */
export const switchTo = async ({ room }: Pick<RoomView, 'room'>, ztype: Switch) =>
  Boolean(await granted(API.gameH.changeroomztype({ zId: room.number, ztype })))

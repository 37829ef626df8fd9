import * as API from '@/api'
import { granted } from '@/api/granted'
import type { switches } from './roomSheets'
import type { RoomView } from './useRoom'

/** Changes what the room plays. Its people come along; the answer tells whether it was done. */
export async function switchTo({ room, refresh }: Pick<RoomView, 'room' | 'refresh'>, ztype: keyof typeof switches) {
  const isDone = Boolean(await granted(API.gameH.changeroomztype({ zId: room.number, ztype })))
  if (isDone) void refresh()
  return isDone
}

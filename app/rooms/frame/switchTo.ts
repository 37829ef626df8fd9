import * as API from '@/api'
import { granted } from '@/api/granted'
import type { switches } from './roomSheets'
import type { RoomView } from './useRoom'

/** The room plays something else, and its people come along. Answers whether it does. */
export async function switchTo({ room, refresh }: Pick<RoomView, 'room' | 'refresh'>, ztype: keyof typeof switches) {
  const isDone = Boolean(await granted(API.gameH.changeroomztype({ zId: room.number, ztype })))
  if (isDone) void refresh()
  return isDone
}

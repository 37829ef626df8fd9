import Seat from '~icons/ph/couch-fill'
import * as API from '@/api'
import { granted, quietly } from '@/api/granted'
import Spinner from '@/components/kit/Spinner.vue'
import type { RoomView } from '../frame/useRoom'
import type { GameAction } from './GameActions.vue'

/** Whoever watches a long game can ask for a seat in another room of the kind. */

const ask = ({ room }: RoomView, type: 1 | 2) => API.game.gameBSpell({ zId: room.number, type })

export const stopSeeking = (room: RoomView) => quietly(ask(room, 2))

export function seekSeat(room: RoomView): GameAction {
  if (room.status?.parcelInfo) return { text: '拼房中', icon: Spinner, on: true, run: () => stopSeeking(room) }
  return { text: ['观众', '拼房'], icon: Seat, run: () => granted(ask(room, 1)) }
}

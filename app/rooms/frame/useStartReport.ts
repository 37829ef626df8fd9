/*
 * Follows the phase of a room and, when a game starts for somebody who isn't watching, submits how
 * long they waited and whether a newcomer began, each only where the kind of room has a name for
 * it.
 */
import { watch } from 'vue'
import { newcomer } from '@/api/newcomer'
import { statistics } from '@/api/statistics'
import { STARTING, WAITING } from '../../../protocol/games/phases'
import { kindsByRoute } from '../../../protocol/rooms'
import type { RoomView } from './useRoom'

/** Tells statistics that a game starts. */
export function useStartReport(room: Pick<RoomView, 'kind' | 'phase' | 'isWatching'>) {
  const { waited, began } = kindsByRoute[room.kind].statistics
  let since = 0

  function report() {
    const player = began && newcomer()
    if (waited && since) void statistics.submit(waited, { stay: (Date.now() - since) / 1000 })
    if (player) void statistics.submit(began, { ...player.about, StartTime: Date.now() })
  }
  watch(
    () => room.phase,
    (phase) => {
      if (phase === STARTING && !room.isWatching) report()
      // Comes after the report, which still needs the old moment.
      since = phase === WAITING ? Date.now() : 0
    },
    { immediate: true },
  )
}

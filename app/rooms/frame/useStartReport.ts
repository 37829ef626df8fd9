import { watch } from 'vue'
import { newcomer } from '@/api/newcomer'
import { statistics } from '@/api/statistics'
import { STARTING, WAITING } from '../../../protocol/games/phases'
import type { RoomRoute } from '../../../protocol/rooms'
import type { RoomView } from './useRoom'

/** What statistics hear as a game starts: how long its players waited for it, and that somebody in their first week plays. */
const events: Partial<Record<RoomRoute, { waited?: string; began?: string }>> = {
  game_krv_lan: { waited: 'Korvane-开局时间', began: '新用户-开始-Korvane(兰斯洛特)' },
  game_krv_text: { waited: 'Korvane(文字局)-开局时间', began: '新用户-开始-Korvane(文字局)' },
  game_krv_offline: { waited: 'Korvane(见面版)-开局时间', began: '新用户-开始-Korvane(见面版)' },
  // Counted with the tables in writing.
  game_leisure: { waited: 'Korvane(文字局)-开局时间' },
  game_liar: { began: '新用户-开始-Korvane(zado)' },
}

export function useStartReport(room: Pick<RoomView, 'kind' | 'phase' | 'isWatching'>) {
  const { waited, began } = events[room.kind] ?? {}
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
      since = phase === WAITING ? Date.now() : 0
    },
    { immediate: true },
  )
}

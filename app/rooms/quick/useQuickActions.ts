import { computed } from 'vue'
import Aim from '~icons/ph/crosshair-fill'
import Hand from '~icons/ph/hand-palm-fill'
import Night from '~icons/ph/moon-stars-fill'
import Record from '~icons/ph/notebook-fill'
import Sparkle from '~icons/ph/sparkle-fill'
import { toast } from '@/components/kit/toast'
import { phase } from '../../../protocol/games/quick'
import type { QuickStatus } from '../../../protocol/status'
import type { RoomView } from '../frame/useRoom'
import type { GameAction } from '../parts/GameActions.vue'
import { isAwake } from './phases'

type SheetName = 'night' | 'nominate' | 'record' | 'skill'

/** Why the player can't nominate now, if so. */
export function whyNotNominate({ status, self }: Pick<RoomView<QuickStatus>, 'status' | 'self'>): string | undefined {
  const { isDie, initiateNomination } = self?.userGame ?? {}
  if (!status?.game.statusData.mayNominate) return '不是提名阶段'
  if (isDie) return '您已经死亡无法发起提名'
  return initiateNomination ? '每人白天只能提名一次' : undefined
}

/** The keys of a running game. Each viewer has their own. */
export function useQuickActions(room: RoomView<QuickStatus>, show: (sheet: SheetName) => void) {
  function nominate() {
    const reason = whyNotNominate(room)
    if (reason) toast(reason)
    else show('nominate')
  }
  return computed((): GameAction[] => {
    const isSoon = room.phase === phase.talk && !room.status?.game.statusData.mayNominate
    const isDay = room.scene.time === 'day'
    const actions: (GameAction | false | undefined)[] = [
      { text: ['夜间', '行动表'], icon: Night, run: () => show('night') },
      !room.isWatching && { text: isSoon ? [`${room.seconds}S后`, '提名'] : ['发起', '提名'], icon: Hand, main: !whyNotNominate(room), run: nominate },
      room.status && isAwake(room.status) && { text: isDay ? '刺杀' : '技能', icon: isDay ? Aim : Sparkle, run: () => show('skill') },
      { text: '记录', icon: Record, run: () => show('record') },
    ]
    return actions.filter((action) => typeof action === 'object')
  })
}

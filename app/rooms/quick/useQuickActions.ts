/*
 * Builds the row of keys below a running game as a computed list, so that labels, icons and
 * emphasis follow the room's phase, time of day and countdown. Pressing a key either asks the
 * caller, through the show callback, to open a sheet, or explains in a toast why nominating is
 * barred.
 */
import { computed } from 'vue'
import Aim from '~icons/ph/crosshair-fill'
import Hand from '~icons/ph/hand-palm-fill'
import Night from '~icons/ph/moon-stars-fill'
import Record from '~icons/ph/notebook-fill'
import Sparkle from '~icons/ph/sparkle-fill'
import { toast } from '@/components/kit/toast'
import { phase } from '../../../protocol/games/quick'
import type { QuickStatus } from '../../../protocol/status'
import { whyBarred } from '../town/nomination'
import type { RoomView } from '../frame/useRoom'
import type { GameAction } from '../parts/GameActions.vue'
import { isAwake } from './phases'

type SheetName = 'night' | 'nominate' | 'record' | 'skill'

/** Why the player can't nominate now, if so. */
const whyNotNominate = ({ status, self }: RoomView<QuickStatus>) => (status?.game.statusData.mayNominate ? whyBarred(self) : '不是提名阶段')

/** The keys of a running game. Each viewer has their own. */
export function useQuickActions(room: RoomView<QuickStatus>, show: (sheet: SheetName) => void) {
  // The reason is worked out at the press, so the key can be pressed at any time and answers with
  // a toast instead of being disabled.
  function nominate() {
    const reason = whyNotNominate(room)
    if (reason) toast(reason)
    else show('nominate')
  }
  return computed((): GameAction[] => {
    // In the discussion before nominations open, the key counts down: with 12 seconds left it
    // reads "12S后 提名".
    const isSoon = room.phase === phase.discussion && !room.status?.game.statusData.mayNominate
    const isDay = room.scene.time === 'day'
    const actions: (GameAction | false | undefined)[] = [
      { text: ['夜间', '行动表'], icon: Night, run: () => show('night') },
      !room.isWatching && {
        text: isSoon ? [`${room.seconds}S后`, '提名'] : ['发起', '提名'],
        icon: Hand,
        main: !whyNotNominate(room),
        run: nominate,
      },
      room.status && isAwake(room.status) && { text: isDay ? '刺杀' : '技能', icon: isDay ? Aim : Sparkle, run: () => show('skill') },
      { text: '记录', icon: Record, run: () => show('record') },
    ]
    // Keys that don't apply evaluate to false or undefined, for a watcher or a card that is not
    // awake, and are dropped here.
    return actions.filter((action) => typeof action === 'object')
  })
}

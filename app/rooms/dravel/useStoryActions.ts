/*
 * Builds the row of keys under a running story as a computed list, so it follows the room's phase,
 * the viewer's place and the info switch. Keys that don't suit the viewer become false and are
 * filtered out at the end, which keeps the order of the rest.
 */
import { computed, type Ref } from 'vue'
import Leave from '~icons/ph/door-open-fill'
import Hand from '~icons/ph/hand-palm-fill'
import Info from '~icons/ph/info-fill'
import Night from '~icons/ph/moon-stars-fill'
import Record from '~icons/ph/notebook-fill'
import type { RoomView } from '../frame/useRoom'
import type { GameAction } from '../parts/GameActions.vue'
import { nextStage } from './rounds'
import type { useControls } from './useControls'
import { phase } from '../../../protocol/games/drovask'

/** The keys of a running story. Each viewer has their own. */
export function useStoryActions(room: RoomView, controls: ReturnType<typeof useControls>, isInfoOn: Ref<boolean>, show: (sheet: 'night' | 'record') => void, nominate: () => void) {
  return computed((): GameAction[] => {
    // Stays empty for anyone but the host, and while roles are given out, so that no key leads on.
    const stage = room.isHost && room.phase !== phase.roles ? nextStage(room.phase, room.status?.game.round ?? 0) : ''
    // Leaving a private room takes precedence over the next stage: a host inside one must come out
    // first. A watcher who is no host and in no private room is left with two keys, night and
    // record.
    const actions: (GameAction | false)[] = [
      { text: ['夜间', '行动表'], icon: Night, run: () => show('night') },
      !room.isWatching && { text: ['发起', '提名'], icon: Hand, run: nominate },
      room.scene.place > 0
        ? { text: ['退出', '房间'], icon: Leave, run: controls.leaveSubRoom }
        : stage !== '' && { text: ['下一阶段:', stage], main: true, run: controls.nextStage },
      !room.isWatching && { text: '信息', icon: Info, on: isInfoOn.value, run: () => (isInfoOn.value = !isInfoOn.value) },
      { text: '记录', icon: Record, run: () => show('record') },
    ]
    return actions.filter((action) => action !== false)
  })
}

import { onScopeDispose, watchEffect } from 'vue'
import { toast } from '@/components/kit/toast'
import { useBackKey } from '@/composables/useLayer'
import { usePage } from '@/page'
import { keepAwake } from '@/platform/screen'
import { useRoom as useVisit } from '@/room/useRoom'
import type { RoomRoute } from '../../../protocol/rooms'

/** The player is in a room for as long as its page is open. Nobody walks out of a running game by the back key. */
export function useStay(gameName: RoomRoute) {
  const { gId, zId } = usePage().route.query
  const store = useVisit(gameName, { gId: String(gId), zId: String(zId) })
  onScopeDispose(keepAwake())
  useBackKey(
    () => store.roomId === Number(zId) && store.isStart && !store.bolSpectator,
    () => toast('游戏中不可以退出房间'),
  )
}

/** Day or night, for everything on the screen while the page shows. */
export function useDaylight(time: () => 'day' | 'night') {
  const { onTop } = usePage()
  const root = document.documentElement
  watchEffect(() => (root.dataset.time = onTop.value ? time() : 'night'))
  onScopeDispose(() => (root.dataset.time = 'night'))
}

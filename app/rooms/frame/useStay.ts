import { onScopeDispose, watchEffect } from 'vue'
import { toast } from '@/components/kit/toast'
import { useBackKey } from '@/composables/useLayer'
import { usePage } from '@/page'
import { onKeyboard } from '@/platform/keyboard'
import { keepAwake } from '@/platform/screen'
import { WAITING } from '@/rooms/session/status'
import { clickSound } from '@/rooms/session/taps'
import { useGame } from '@/store/game'
import { useMyGame } from '@/store/my_game'
import { useMyPublic } from '@/store/my_public'
import type { RoomRoute } from '../../../protocol/rooms'

/** The player is in a room for as long as its page is open. The back key walks nobody out of a running game. */
export function useStay(gameName: RoomRoute) {
  const { route, onTop } = usePage()
  const { gId, zId } = route.query
  const roomId = Number(zId) || 0
  const store = useMyGame()
  void store.enterRoom({ gameName, gameId: Number(gId) || 0, roomId })
  onScopeDispose(() => {
    // Another room may have taken this one's place, or it stays open behind the other pages.
    if (store.roomId === roomId && !useGame().hangRoomBool) void store.quitGame(false)
  })

  onScopeDispose(keepAwake())
  onScopeDispose(onKeyboard(useMyPublic().setInputHeight))
  // From the start animation on, as the service sees it.
  const plays = () => store.roomId === roomId && store.gameStatus > WAITING && !store.bolSpectator
  useBackKey(
    () => onTop.value && plays(),
    () => toast('游戏中不可以退出房间'),
  )
}

/** Every key clicks, in the room and in the sheets above it. */
export function useClicks() {
  const { onTop } = usePage()
  const click = ({ target }: MouseEvent) => {
    if (onTop.value && target instanceof Element && target.closest('button')) clickSound()
  }
  document.addEventListener('click', click, true)
  onScopeDispose(() => document.removeEventListener('click', click, true))
}

/** Day or night, for everything on the screen while the page shows. */
export function useDaylight(time: () => 'day' | 'night') {
  const { onTop } = usePage()
  const root = document.documentElement
  watchEffect(() => (root.dataset.time = onTop.value ? time() : 'night'))
  onScopeDispose(() => (root.dataset.time = 'night'))
}

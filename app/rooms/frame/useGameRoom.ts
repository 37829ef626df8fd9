import { onScopeDispose, watch, watchEffect } from 'vue'
import { toast } from '@/components/kit/toast'
import { useBackKey } from '@/composables/useLayer'
import { back, topPage } from '@/navigation'
import { usePage } from '@/page'
import { onKeyboard } from '@/platform/keyboard'
import { keepAwake } from '@/platform/screen'
import { clickSound } from '@/rooms/session/taps'
import { downloadCategoryFiles } from '@/resources/run'
import { useGame } from '@/store/game'
import { useMyCommon } from '@/store/myCommon'
import { useMyGame } from '@/store/my_game'
import { useMyPublic } from '@/store/my_public'
import { useSounds } from '@/store/sounds'
import type { RoomStatus } from '../../../protocol/status'
import type { Daytime, RoomGame } from '../game'
import { provideRoom, type RoomView, storedRoom } from './useRoom'
import { useStartReport } from './useStartReport'

/** Opens the room of a page for everything on it. The player is in it for as long as the page is there; the back key walks nobody out of a running game. */
export function useGameRoom<Status extends RoomStatus>(type: RoomGame<Status>): RoomView<Status> {
  const gameName = type.kind
  const { route, onTop } = usePage()
  const { gId, zId } = route.query
  const roomId = Number(zId) || 0
  const store = useMyGame()
  const room = storedRoom(type)
  provideRoom(room)
  void store.enterRoom({ gameName, gameId: Number(gId) || 0, roomId }, type)
  if (type.sounds) void downloadCategoryFiles(type.sounds)
  onScopeDispose(() => {
    // Another room or another game may have taken its place, or it stays open behind the other pages.
    if (store.roomId === roomId && (!store.gameName || store.gameName === gameName) && !useGame().hangRoomBool) void store.quitGame(false)
  })

  onScopeDispose(keepAwake())
  onScopeDispose(onKeyboard(useMyPublic().setInputHeight))
  // A game counts from the start animation on, as for the service.
  const plays = () => store.roomId === roomId && store.isPlaying && !store.isWatching
  useBackKey(
    () => onTop.value && plays(),
    () => (store.isRunning ? store.quitGame() : toast('游戏中不可以退出房间')),
  )
  // Whoever reads about the game comes back when it begins, and when it wants something of them.
  const reads = () => [type.guide, type.lesson].includes(topPage.value?.route.path)
  watch([plays, () => room.scene.panel], ([now, panel], [before]) => void ((panel || (now && !before)) && reads() && back()))
  useClicks()
  useDaylight(() => room.daytime)
  useCues(room)
  useStartReport(room)
  useSlowAnswers()
  return room
}

/** So many milliseconds after a phase has begun every phone has heard of it, and has the sound for it. */
const TOLD = 700

/** What is heard in a room: the cues of each new status once, and the music of the scene for as long as it lasts. */
function useCues(room: RoomView) {
  const { type } = room
  const sounds = useSounds()
  watch(
    () => room.status,
    (now, before) => {
      if (!now) return
      const cues = [...(type.cues?.(now, before) ?? []), ...((before && type.announcement?.(now, before)?.cues) ?? [])]
      const wait = type.suspense?.(now) ?? 0
      if (cues.length) void sounds.playInTurn(cues, type.inStep || wait ? now.game.statusStartTime * 1000 + TOLD + wait : undefined)
    },
  )
  watch(
    () => room.scene.music,
    (filePath) => (filePath ? sounds.playMusic(filePath) : sounds.stopMusic()),
  )
}

/** A status that took so long shows a game that has moved on. */
const SLOW = 6000

/** Whoever plays behind the others hears why. */
function useSlowAnswers() {
  const store = useMyCommon()
  watch(
    () => store.interface,
    ({ time, url }) => time > SLOW && /status/i.test(url) && toast('网络信号不稳定，请确认网络状态后重试'),
  )
}

/** Every key clicks, in the room and in the sheets above it. */
function useClicks() {
  const { onTop } = usePage()
  const click = ({ target }: MouseEvent) => {
    if (onTop.value && target instanceof Element && target.closest('button')) clickSound()
  }
  document.addEventListener('click', click, true)
  onScopeDispose(() => document.removeEventListener('click', click, true))
}

/** Day or night, for everything on the screen while the page shows. */
function useDaylight(time: () => Daytime) {
  const { onTop } = usePage()
  const root = document.documentElement
  watchEffect(() => (root.dataset.time = onTop.value ? time() : 'night'))
  onScopeDispose(() => (root.dataset.time = 'night'))
}

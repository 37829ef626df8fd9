import { watch } from 'vue'
import { useBoard } from '@/store/board'
import { useGameDvn } from '@/store/game_dvn'
import { useMyGame } from '@/store/my_game'
import type { StorytellerStatus } from '../../../protocol/status'

/** Fetches the edition, which a status only names. What didn't arrive is asked for with the next poll, even when nothing else is new. */
export function useStory() {
  const store = useMyGame()
  const dvn = useGameDvn()
  const orLookAgain = (arrived: boolean) => arrived || store.lookAgain()
  watch(
    () => store.status as StorytellerStatus | undefined,
    (status) => {
      if (!status?.zroom.editionId) return
      void useBoard().set_current_board_id(status.zroom.editionId, status.zroom.editionVersion).then(orLookAgain)
    },
    { immediate: true },
  )
  watch(
    () => store.isRunning,
    (runs) => runs || dvn.resetGame(),
  )
}

import { watch } from 'vue'
import { useBoard } from '@/store/board'
import { useGameDvn } from '@/store/game_dvn'
import { useMyGame } from '@/store/my_game'
import type { StorytellerStatus } from '../../../protocol/status'

/** Fetches the edition, which a status only names. What didn't arrive is asked for with the next poll, even when nothing else is new. */
export function useStory() {
  const room = useMyGame()
  const dvn = useGameDvn()
  const orLookAgain = (arrived: boolean) => arrived || room.lookAgain()
  watch(
    () => room.status as StorytellerStatus | undefined,
    (status) => {
      if (!status?.zroom.editionId) return
      void useBoard().set_current_board_id(status.zroom.editionId, status.zroom.editionVersion).then(orLookAgain)
    },
    { immediate: true },
  )
  watch(
    () => room.isRunning,
    (runs) => runs || dvn.resetGame(),
  )
}

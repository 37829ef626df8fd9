import { watch } from 'vue'
import { useBoard } from '@/store/board'
import { useGameDvn } from '@/store/game_dvn'
import { useMyGame } from '@/store/my_game'
import { phase } from '../../../protocol/games/drovask'
import type { StorytellerStatus } from '../../../protocol/status'

/** Fetches what a status only names: the edition, and the votes while hands go up. What didn't arrive is asked for with the next poll, even when nothing else is new. */
export function useStory() {
  const room = useMyGame()
  const dvn = useGameDvn()
  const orLookAgain = (arrived: boolean) => arrived || room.lookAgain()
  watch(
    () => room.status as StorytellerStatus | undefined,
    (status) => {
      if (!status?.zroom.editionId) return
      void useBoard().set_current_board_id(status.zroom.editionId).then(orLookAgain)
      if (status.game.status === phase.voting) void dvn.refreshVotes().then(orLookAgain)
    },
    { immediate: true },
  )
  watch(() => room.isStart, (runs) => runs || dvn.resetGame())
}

import { watch } from 'vue'
import { useTimer } from '@/composables/useTimer'
import { useSounds } from '@/store/sounds'
import { useBoard } from '@/store/board'
import { useGameDvn } from '@/store/game_dvn'
import { useMyGame } from '@/store/my_game'
import { cue } from './phases'
import { endCue, hasWinner, lastLines, outcomeOf } from './result'

/** What only Drovask adds to the end of a game: the last lines of the record, and the sound of the side that won. In the quick room the player's own role has a last word before it. */
export function useStoryEnd() {
  const dvn = useGameDvn()
  const sounding = useTimer()
  watch(
    () => Boolean(dvn.gameOverRes),
    (isHere) => {
      const result = dvn.gameOverRes
      if (!isHere || !result) return
      useMyGame().pushProcessList(...lastLines(result, useBoard().board_role_list))
      const role = useMyGame().gameName === 'game_dvn_ai' && result.user?.userGame.selfRole
      const words = role ? [`Role-${role}-15000-${outcomeOf(result) === 'success' ? 1 : 2}`] : []
      const end = dvn.isFree && !hasWinner(result) ? [] : [endCue(result)]
      sounding.start(() => useSounds().playInTurn([...words, ...end].map(cue)), 1000)
    },
  )
}

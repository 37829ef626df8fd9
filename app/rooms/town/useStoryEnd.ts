import { watch } from 'vue'
import { useBoard } from '@/store/board'
import { useGameDvn } from '@/store/game_dvn'
import { useMyGame } from '@/store/my_game'
import { useSounds } from '@/store/sounds'
import { cue } from './phases'
import { endCue, hasWinner, lastLines, outcomeOf } from './result'

/** What only Drovask adds to the end of a game: the last lines of the record, and the sound of the side that won, for its moment. Where nobody tells the story, the player's own role has a last word before it. */
export function useStoryEnd() {
  const dvn = useGameDvn()
  const store = useMyGame()

  function sayWhoWon() {
    const result = dvn.gameOverRes
    if (!result) return
    const role = dvn.isUntold && result.user?.userGame.selfRole
    const words = role ? [`Role-${role}-15000-${outcomeOf(result) === 'success' ? 1 : 2}`] : []
    const end = dvn.isFree && !hasWinner(result) ? [] : [endCue(result)]
    void useSounds().playInTurn([...words, ...end].map(cue))
  }
  watch(
    () => Boolean(dvn.gameOverRes),
    () => {
      const result = dvn.gameOverRes
      if (!result) return
      store.pushProcessList(...lastLines(result, useBoard().board_role_list))
      if (!hasWinner(result)) sayWhoWon()
    },
  )
  return sayWhoWon
}

import { watch } from 'vue'
import { useTimer } from '@/composables/useTimer'
import { useAgora } from '@/store/agora'
import { useBoard } from '@/store/board'
import { useGameDvn } from '@/store/game_dvn'
import { useMyGame } from '@/store/my_game'
import { cue } from './phases'
import { endCue, lastLines } from './result'

/** What only Drovask adds to the end of a game: the last lines of the record, and the sound of the side that won. */
export function useStoryEnd() {
  const dvn = useGameDvn()
  const sounding = useTimer()
  watch(
    () => Boolean(dvn.gameOverRes),
    (isHere) => {
      const result = dvn.gameOverRes
      if (!isHere || !result) return
      useMyGame().pushProcessList(...lastLines(result, useBoard().board_role_list))
      sounding.start(() => useAgora().playEffectOne([{ filePath: cue(endCue(result)) }]), 1000)
    },
  )
}

import { onScopeDispose, reactive, shallowRef, watch } from 'vue'
import { cue } from './phases'
import { endCue, lastLines } from './result'
import { useAgora } from '@/store/agora'
import { useBoard } from '@/store/board'
import { useGameDvn } from '@/store/game_dvn'
import { useMyGame } from '@/store/my_game'

/** The end of a game, once its result is here: the last lines of the record, the sound, the player's own splash, then the whole table. */
export function useEnding() {
  const room = useMyGame()
  const dvn = useGameDvn()
  const splash = shallowRef(false)
  const board = shallowRef(false)
  const timers: ReturnType<typeof setTimeout>[] = []
  const later = (run: () => void, time: number) => timers.push(setTimeout(run, time))

  watch(
    () => Boolean(dvn.gameOverRes),
    (isHere) => {
      const result = dvn.gameOverRes
      if (!isHere || !result) return
      room.pushProcessList(...lastLines(result, useBoard().board_role_list))
      later(() => void useAgora().playEffectOne([{ filePath: cue(endCue(result)) }]), 1000)
      // Only players have won or lost.
      const shown = room.bolSpectator || dvn.isStoryteller ? board : splash
      later(() => (shown.value = true), 500)
    },
  )
  watch(splash, (shown) => shown || (board.value = true))
  onScopeDispose(() => timers.forEach(clearTimeout))
  return reactive({ splash, board })
}

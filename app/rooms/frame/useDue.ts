import { shallowRef, watch } from 'vue'
import type { RoomView } from './useRoom'

/** Everything that a game asks of its players, by name. The rest of what opens by itself only tells them something. */
const choices = new Set<string>()
export const isChoice = (panel: string | undefined) => panel !== undefined && choices.has(panel)

/** Whether a sheet of a game is open: it opens by itself when the scene calls for it, closes when that is over or something else is due, and the player may do both before. */
export function useDue(room: Pick<RoomView, 'scene'>, name: string) {
  choices.add(name)
  const open = shallowRef(false)
  watch(
    () => room.scene.panel,
    (due, before) => (due || before === name) && (open.value = due === name),
    { immediate: true },
  )
  return open
}

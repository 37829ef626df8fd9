import { shallowRef, watch } from 'vue'
import * as API from '@/api'
import { dataOf } from '@/api/granted'
import { layersOpen } from '@/composables/useLayer'
import { useTimer } from '@/composables/useTimer'
import { useGameDvn } from '@/store/game_dvn'
import { renewed } from '@/utils/same'
import type { NightCourse } from '../../../protocol/endpoints/gameB'
import { phase } from '../../../protocol/games/drovask'
import type { RoomView } from '../frame/useRoom'

/** Players answer in private: no status tells of it, so the storyteller's phone asks now and then. */
const AGAIN = 2000

/** How far the night has come, for the storyteller alone. */
export function useNightCourse(room: RoomView) {
  const dvn = useGameDvn()
  const course = shallowRef<NightCourse>()
  const asking = useTimer()
  async function ask() {
    const { id } = room.game
    const found = dataOf(await API.gameB.get_night_course({ gId: id }).catch(() => undefined))
    if (!leads()) return
    course.value = renewed(course.value, found)
    asking.start(ask, AGAIN)
  }
  const leads = () => dvn.isStoryteller && room.phase === phase.night
  watch(
    // What the storyteller has just done, at the table or in a sheet, shows at once.
    [leads, () => room.status, layersOpen],
    ([now]) => {
      if (now) asking.start(ask, 100)
      else {
        asking.stop()
        course.value = undefined
      }
    },
    { immediate: true },
  )
  return course
}

import { type Ref, shallowRef, watch } from 'vue'
import { layersOpen } from '@/composables/useLayer'
import { useTimer } from '@/composables/useTimer'
import { listening } from '@/connection'
import { onShow } from '@/page'

/** So soon after the phone listens, it has heard all that waited for the player. Where it never will, nobody waits for ever. */
const LISTENING = 1500
const WITHOUT = 8000

/** For what can wait: runs at a look at the page that has nothing else to say, from its beginning on. */
export function useQuietLook(calm: Readonly<Ref<boolean>>, run: () => void) {
  const quiet = shallowRef(false)
  onShow(() => (quiet.value = calm.value))
  watch(calm, (still) => (quiet.value &&= still))

  const waiting = useTimer()
  function say() {
    quiet.value = false
    // Whoever has opened a sheet meanwhile is busy.
    if (!layersOpen.value) run()
  }
  watch(
    [quiet, listening],
    () => {
      waiting.stop()
      if (quiet.value) waiting.start(say, listening.value ? LISTENING : WITHOUT)
    },
    { immediate: true },
  )
}

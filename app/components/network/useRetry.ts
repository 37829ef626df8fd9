import { onScopeDispose, watch } from 'vue'
import { NO_NETWORK } from '@/api/granted'
import { toast } from '@/components/kit/toast'
import { connected, reach } from '@/connection'
import { pause } from '@/utils/time'

/** Looks for the network when the player asks, and goes on by itself as soon as there is one. */
export function useRetry(goOn: () => void) {
  let looking: Promise<void> | undefined
  let gone = false
  onScopeDispose(() => (gone = true))
  watch(connected, (stands) => stands && goOn())

  async function look() {
    // A phone that was just told to connect needs a moment.
    await pause(1000)
    const stands = await reach()
    looking = undefined
    if (gone) return
    if (stands) goOn()
    else toast(NO_NETWORK)
  }
  return () => (looking ??= look())
}

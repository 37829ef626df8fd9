import { onScopeDispose } from 'vue'
import { NO_NETWORK } from '@/api/granted'
import { toast } from '@/components/kit/toast'
import { device } from '@/platform/device'
import { pause } from '@/utils/time'

/** Looks for the network when the player asks, and goes on by itself as soon as there is one. */
export function useRetry(goOn: () => void) {
  let looking: Promise<void> | undefined
  let gone = false
  onScopeDispose(() => (gone = true))
  onScopeDispose(device.onNetwork((online) => online && goOn()))

  async function look() {
    // A phone that was just told to connect needs a moment.
    await pause(1000)
    looking = undefined
    if (gone) return
    if (device.online()) goOn()
    else toast(NO_NETWORK)
  }
  return () => (looking ??= look())
}

import { permissions } from '@/platform/permissions'
import { storage } from '@/platform/storage'
import { pause } from '@/utils/time'

/** What a page shows before the system asks for the first time, and after a no. */
interface Explainers {
  onFirstRequest(): void
  onNoPermission(): void
}
/** The player has been asked for the microphone on this phone. */
const ASKED = 'onceMicrophone'

/** Whether the player may be recorded. The system is asked each time: a right given once may have been taken back. */
export async function mayRecord({ onFirstRequest, onNoPermission }: Explainers): Promise<boolean> {
  const answer = await permissions.microphone()
  if (answer === 'granted') return true
  const isFirst = answer === 'prompt' && !storage.get(ASKED)
  if (isFirst) {
    storage.set(ASKED, true)
    onFirstRequest()
    await pause(500)
  }
  if (answer === 'prompt' && (await permissions.requestMicrophone())) return true
  if (!isFirst) onNoPermission()
  return false
}

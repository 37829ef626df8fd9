import * as API from '@/api'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { downloadAllFiles } from '@/resources/run'
import { launch } from './lifecycle'
import { atRest, until } from './rest'
import { checkForUpdate } from './update'

/** Lets the app start without a network. Browsers allow it only on safe addresses. */
const keepApp = () => (import.meta.env.PROD ? navigator.serviceWorker?.register('/worker.js').catch(() => undefined) : undefined)

/** Fetches what the phone lacks: first the other pages, then pictures, sounds and animations. */
async function fetchResources() {
  await atRest()
  void navigator.serviceWorker?.ready.then(({ active }) => active?.postMessage('rest', []))
  const reply = await API.myCommon.getSysFile().catch(() => undefined)
  if (reply?.error.errno !== 200 || !reply.data) return
  const { success, failCount, totalFiles } = await downloadAllFiles(reply.data, atRest)
  if (!success) console.warn(`${failCount} of ${totalFiles} files are missing; the next start tries again`)
}

/** Everything about the start that the first page does not wait for. */
export async function later() {
  launch()
  void keepApp()
  // On a new iPhone the network stays closed until the player has seen the list of permissions.
  if (device.os() === 'iOS') await until(() => storage.get('onceIOSModal') || storage.get('uid'))
  if (!(await checkForUpdate())) await fetchResources()
}

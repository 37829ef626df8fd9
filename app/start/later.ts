import * as API from '@/api'
import { watchTimings } from '@/api/request'
import { isDone } from '@/api/granted'
import { keepInvitation } from '@/components/sharing/invitation'
import { pickUpOrders } from '@/components/money/orders'
import { shell } from '@/platform/app'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { downloadAllFiles } from '@/resources/run'
import { useDownload } from '@/store/download'
import { useMyCommon } from '@/store/myCommon'
import { pause } from '@/utils/time'
import './arrows'
import { launch } from './lifecycle'
import { atRest, until } from './rest'
import { checkForUpdate } from './update'

/** Lets the app start without a network. Browsers allow it only on safe addresses. */
const keepApp = () => (import.meta.env.PROD ? navigator.serviceWorker?.register('/worker.js').catch(() => undefined) : undefined)

/** Whoever has the app open while it is renewed may miss parts of the old one. The new one has them. */
function offerNewPages() {
  shell.install('/').then(
    (newer) => useDownload().setIsRestart(newer),
    () => {},
  )
}

/** Fetches what the phone lacks: first the other pages, then pictures, sounds and animations. */
async function fetchResources() {
  await atRest()
  // Home fetches its own pictures first.
  await pause(5000)
  void navigator.serviceWorker?.ready.then(({ active }) => active?.postMessage('rest', []))
  const [reply, newest] = await Promise.all([API.myCommon.getSysFile(), API.user.getVersion()]).catch(() => [])
  // Without a version nobody knows whether what is here is old.
  if (!isDone(reply) || !reply?.data || !newest?.staticVersion) return
  const { success, failCount, totalFiles } = await downloadAllFiles(reply.data, newest.staticVersion, atRest)
  if (!success) console.warn(`${failCount} of ${totalFiles} files are missing; the next start tries again`)
}

/** Everything about the start that the first page does not wait for. */
export async function later() {
  keepInvitation(performance.getEntriesByType('navigation')[0]?.name ?? location.href)
  watchTimings(useMyCommon().SET_INTERFACE)
  launch()
  addEventListener('outdated', offerNewPages)
  void keepApp()
  if (storage.get('uid')) void pickUpOrders()
  // On a new iPhone the network stays closed until the player has seen the list of permissions.
  if (device.os() === 'iOS') await until(() => storage.get('onceIOSModal') || storage.get('uid'))
  if (!(await checkForUpdate())) await fetchResources()
}

import { config } from '@/config'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { statistics as endpoints } from '../../protocol/endpoints/statistics'
import { client } from './call'

const calls = /* @__PURE__ */ client(endpoints)

/** Milliseconds in which an event counts once. */
const PAUSE = 3000
/** Seconds beyond which nobody stayed on a page: the phone lay asleep. */
const LONGEST_STAY = 10_000

const lastSent = new Map<string, number>()

/** What belongs to an event. `stay` is a time in seconds. */
interface EventExtra {
  stay?: number
  [key: string]: unknown
}

export const statistics = {
  /** Tells that something was used. Nobody waits for it and nobody misses it, so it never fails. */
  async submit(event: string, extra: EventExtra = {}): Promise<void> {
    const { stay } = extra
    if (stay && stay > LONGEST_STAY) return
    const now = Date.now()
    if (now - (lastSent.get(event) ?? 0) < PAUSE) return
    lastSent.set(event, now)
    if (!storage.get('uid')) return

    const json = JSON.stringify({
      deviceId: device.id(),
      phoneName: device.info().platform,
      osName: device.os(),
      appWgtVersion: config.appVersion,
      event,
      ...extra,
      ...(stay && { stay: stay.toFixed(2) }),
    })
    await calls.submit({ json }).catch(() => {})
  },
}

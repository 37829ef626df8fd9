import type { Ref } from 'vue'
import * as API from '@/api'
import type AndTopTip from '@/components/permission/AndTopTip.vue'
import { device } from '@/platform/device'
import { whereAmI } from '@/platform/location'
import { storage } from '@/platform/storage'

const ASKED = 'positionAvailableStatusLocation'
const LOCATION = 4

/** Tells the service where the player is, for their card. Each phone is asked once, when the first card opens; `tip` says what for. */
export async function tellPlace(tip: Readonly<Ref<InstanceType<typeof AndTopTip> | null>>) {
  if (storage.get(ASKED)) return
  storage.set(ASKED, true)
  if (device.os() === 'Android') tip.value?.open(LOCATION)
  const place = await whereAmI()
  tip.value?.close()
  if (place) void API.user.upPosition(place).catch(() => {})
}

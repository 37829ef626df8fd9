import { device } from '@/platform/device'

/** What every way of signing in tells about the phone. */
export const thisPhone = () => ({ deviceId: device.id(), deviceOs: device.os() })

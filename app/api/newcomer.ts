import { device } from '@/platform/device'
import { storage } from '@/platform/storage'

const DAY = 86_400_000
const WEEK = 7

/** A player in their first week on this phone: which day it is, from 1, and what statistics are told of them. Nothing for everybody else. */
export function newcomer() {
  const firstCidTime = storage.get<number>('firstCidTime')
  const day = Math.ceil((Date.now() - (firstCidTime ?? 0)) / DAY)
  return day <= WEEK ? { day, about: { deviceId: device.id(), firstCidTime } } : undefined
}

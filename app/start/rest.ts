import { connected } from '@/connection'
import { storage } from '@/platform/storage'
import { useGame } from '@/store/game'
import { pause } from '@/utils/time'

/** What browsers tell of the connection, where they do. */
interface Connection {
  saveData?: boolean
  effectiveType?: string
}

/** Answers as soon as the condition holds; it is looked at again and again. */
export async function until(holds: () => unknown, every = 1500) {
  while (!holds()) await pause(every)
}

const connection = () => (navigator as { connection?: Connection }).connection ?? {}

/** The player wants to fetch nothing ahead. */
export const savesData = () => connection().saveData
const isSlow = () => savesData() || /2g|3g/.test(connection().effectiveType ?? '')

/** Somebody is signed in, sits in no room, and has a connection with room to spare. */
export const atRest = () =>
  until(() => storage.get('uid') && connected.value && !useGame().inGame && document.visibilityState === 'visible' && !isSlow())

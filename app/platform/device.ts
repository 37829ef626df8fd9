import { storage } from './storage'

export interface SystemInfo {
  platform: 'ios' | 'android' | 'web'
  screenWidth: number
  screenHeight: number
  language: string
}

/** The phone itself. */
export interface Device {
  /** Names this phone for as long as the app stays installed. */
  id(): string
  /** What sign-in tells about the operating system. */
  os(): 'iOS' | 'Android' | ''
  info(): SystemInfo
  /** The player asked the phone for less motion. */
  isCalm(): boolean
  /** Shakes in the player's hand, where the phone can. */
  shake(milliseconds?: number): void
  /** Tells that the network may have come or gone; whether it did, only an answer of the service shows. */
  onNetwork(listener: () => void): void
  /** Tells when the app comes to the front or leaves it; the answer ends it. */
  onVisible(listener: (visible: boolean) => void): () => void
}

const agent = navigator.userAgent
const platform = /iPhone|iPad|iPod/.test(agent) ? 'ios' : /Android/.test(agent) ? 'android' : 'web'

export const newId = () => Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) => byte.toString(16).padStart(2, '0')).join('')

export const device: Device = {
  id() {
    const known = storage.get<string>('deviceId')
    if (known) return known
    const fresh = newId()
    storage.set('deviceId', fresh)
    return fresh
  },
  os: () => (platform === 'ios' ? 'iOS' : platform === 'android' ? 'Android' : ''),
  info: () => ({ platform, screenWidth: screen.width, screenHeight: screen.height, language: navigator.language }),
  isCalm: () => matchMedia('(prefers-reduced-motion: reduce)').matches,
  shake: (milliseconds = 200) => void navigator.vibrate?.(milliseconds),
  onNetwork(listener) {
    addEventListener('online', listener)
    addEventListener('offline', listener)
  },
  onVisible(listener) {
    const tell = () => listener(document.visibilityState === 'visible')
    document.addEventListener('visibilitychange', tell)
    return () => document.removeEventListener('visibilitychange', tell)
  },
}

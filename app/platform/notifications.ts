import { permissions } from './permissions'

/** Messages of the phone's own, for while the app is out of sight. */
interface Notifications {
  /** Whether the player lets them through; nothing where the phone has none. */
  allowed(): boolean | undefined
  /** Leads to where the player can let them through. Answers whether they do now. */
  openSettings(): Promise<boolean>
  show(title: string, text: string): void
}

const exists = 'Notification' in globalThis && isSecureContext

export const notifications: Notifications = {
  allowed: () => (exists ? Notification.permission === 'granted' : undefined),
  async openSettings() {
    if (!exists) return false
    // A browser asks once; who said no then has to look for its settings.
    if (Notification.permission === 'default') return (await Notification.requestPermission()) === 'granted'
    if (Notification.permission === 'denied') permissions.openSettings()
    return Notification.permission === 'granted'
  },
  show(title, text) {
    if (!exists || Notification.permission !== 'granted') return
    const how = { body: text, icon: '/icon-192.png', tag: title }
    // Phones take them from the worker alone; it brings the app back when one is tapped.
    void navigator.serviceWorker?.getRegistration().then((worker) => worker?.showNotification(title, how))
  },
}

import { device } from './device'

/** Keeps the screen on; the answer lets it sleep again. Where a browser can't, the phone's own setting counts. */
export function keepAwake(): () => void {
  let lock: Promise<WakeLockSentinel | undefined> | undefined
  const hold = () => (lock = navigator.wakeLock?.request('screen').catch(() => undefined))
  // The system takes it away whenever the app leaves the front.
  const stopListening = device.onVisible((visible) => visible && hold())
  void hold()
  return () => {
    stopListening()
    void lock?.then((held) => held?.release())
  }
}

/** Tells how much of the screen's lower end the keyboard covers, in px; the answer ends it. */
export function onKeyboard(listener: (height: number) => void): () => void {
  const view = window.visualViewport
  if (!view) return () => {}
  const tell = () => listener(Math.max(0, Math.round(innerHeight - view.height - view.offsetTop)))
  view.addEventListener('resize', tell)
  view.addEventListener('scroll', tell)
  return () => {
    view.removeEventListener('resize', tell)
    view.removeEventListener('scroll', tell)
    listener(0)
  }
}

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

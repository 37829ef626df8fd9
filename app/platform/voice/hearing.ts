/** Whom the player hears, and how loudly. */
export function createHearing() {
  let volume = 100
  // Out of 100, on top of the general volume: 50 there and 80 here give a loudness of 0.4.
  const volumes = new Map<number, number>()
  let allMuted = false
  const exceptions = new Map<number, boolean>()

  return {
    setVolume: (value: number) => (volume = value),
    setVolumeOf: (uid: number, value: number) => volumes.set(uid, value),
    forgetVolumes: () => volumes.clear(),
    muteAll(muted: boolean) {
      allMuted = muted
      // Earlier exceptions end here; one set afterwards wins, so `muteAll(true)` and then `mute(7,
      // false)` leaves 7 alone audible.
      exceptions.clear()
    },
    mute: (uid: number, muted: boolean) => exceptions.set(uid, muted),

    /** From 0 to 1. */
    loudness: (uid: number) => ((exceptions.get(uid) ?? allMuted) ? 0 : (volume / 100) * ((volumes.get(uid) ?? 100) / 100)),
  }
}

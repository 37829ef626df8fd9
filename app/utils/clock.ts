/** The clock of the service. Phones go wrong by minutes; every countdown and every closing hour follows this one. */

let ahead = Number.NEGATIVE_INFINITY

/**
 * Replies say when they were sent, and take a while to arrive: the truth is never behind them.
 * The best of them counts, until the phone's own clock is changed.
 */
export function heardTime(sent: number) {
  if (!Number.isFinite(sent)) return
  const difference = sent - Date.now()
  if (difference > ahead || difference < ahead - 5000) ahead = difference
}

export const serverNow = () => Date.now() + (Number.isFinite(ahead) ? ahead : 0)
export const serverSeconds = () => Math.floor(serverNow() / 1000)

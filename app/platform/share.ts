export interface Shared {
  title: string
  text: string
  url: string
}

/** Hands something to the other apps of the phone. */
export interface Share {
  /** Whether the phone has a way to do so. */
  available: boolean
  send(shared: Shared): Promise<void>
}

export const share: Share = {
  available: 'share' in navigator,
  // Whoever changes their mind has not failed.
  send: (shared) => navigator.share(shared).catch(() => {}),
}

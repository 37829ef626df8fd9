export interface Shared {
  title: string
  text: string
  url: string
}

/** Hands something to the other apps of the phone. */
export interface Share {
  /** Whether the phone has a way to do so. */
  available: boolean
  /** Answers whether it was handed over: whoever changes their mind has not failed. */
  send(shared: Shared): Promise<boolean>
}

export const share: Share = {
  available: 'share' in navigator,
  send: (shared) =>
    navigator.share(shared).then(
      () => true,
      () => false,
    ),
}

/** A messenger that the app can open by name, if it is installed. */
export interface Messenger {
  isInstalled(): Promise<boolean>
  /** To one friend, or to everybody who follows the player there. Answers whether it was sent. */
  send(shared: Shared, to: 'friend' | 'timeline'): Promise<boolean>
}

/** A browser knows none by name: its own sheet lists what the phone has. */
export const messengers: { wechat?: Messenger; qq?: Messenger } = {}

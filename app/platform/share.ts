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
  /** Whether other apps take this file. */
  takes(file: File): boolean
  sendPicture(picture: File): Promise<boolean>
}

const passed = (sharing: Promise<void>) =>
  sharing.then(
    () => true,
    () => false,
  )

export const share: Share = {
  available: 'share' in navigator,
  send: (shared) => passed(navigator.share(shared)),
  takes: (file) => navigator.canShare?.({ files: [file] }) ?? false,
  sendPicture: (picture) => passed(navigator.share({ files: [picture] })),
}

/** A messenger that the app can open by name, if it is installed. */
export interface Messenger {
  isInstalled(): Promise<boolean>
  /** To one friend, or to everybody who follows the player there. Answers whether it was sent. */
  send(shared: Shared, to: 'friend' | 'timeline'): Promise<boolean>
}

/** A browser knows none by name: its own sheet lists what the phone has. */
export const messengers: { wechat?: Messenger; qq?: Messenger } = {}

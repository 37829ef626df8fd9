/** A text message or a mail as it would go out. */
export interface Message {
  /** A phone number or an address. */
  to: string
  kind: string
  /** Empty when the message only tells something. */
  code: string
  text: string
  at: number
}

const KEPT = 200
const messages: Message[] = []

/** Newest first. Nothing of it is ever written to the disk. */
export const outbox: readonly Message[] = messages

export function deliver(message: Omit<Message, 'at'>) {
  messages.unshift({ ...message, at: Date.now() })
  messages.length = Math.min(messages.length, KEPT)
}

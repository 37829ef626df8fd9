import { Refusal } from '../api'
import { settings } from '../settings'
import { report } from '../trouble'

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

/** What was "sent" while no sender is connected, newest first. Nothing of it is ever written to the disk. */
export const outbox: readonly Message[] = messages

const PATIENCE = 10_000

async function post(sender: string, to: string, text: string) {
  const answer = await fetch(sender, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ to, text }),
    signal: AbortSignal.timeout(PATIENCE),
  })
  if (!answer.ok) throw new Error(`The sender of messages answered ${answer.status}`)
}

/** Ends when the message is on its way. */
export async function deliver({ to, ...message }: Omit<Message, 'at'>) {
  if (!settings.sender) {
    // At home a number is written without the country.
    messages.unshift({ to: to.replace(/^\+86/, ''), ...message, at: Date.now() })
    messages.length = Math.min(messages.length, KEPT)
    return
  }
  await post(settings.sender, to, message.text).catch((error) => {
    report('A message', error)
    throw new Refusal('验证码发送失败，请稍后再试')
  })
}

import { randomBytes } from 'node:crypto'
import type { AccountId } from '../../protocol/records'

/** Time enough to get from the answer to the door. */
const LIFE = 60_000

interface Token {
  text: string
  channel: string
  until: number
}

/** The newest token of each person; the ones before are worth nothing. */
const tokens = new Map<AccountId, Token>()

export function grantToken(uId: AccountId, channel: string): string {
  const text = randomBytes(24).toString('base64url')
  tokens.set(uId, { text, channel, until: Date.now() + LIFE })
  return text
}

/** The channel that a token opens: once, and only to the person it was given to. */
export function redeemToken(uId: AccountId, text: string): string | undefined {
  const token = tokens.get(uId)
  if (token?.text !== text) return undefined
  tokens.delete(uId)
  return Date.now() < token.until ? token.channel : undefined
}

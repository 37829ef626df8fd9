import type { QqAccount } from '../../protocol/endpoints/user'

/** What a messenger hands over when its user agrees; the service has it checked there. */
export interface Vouchers {
  wechat: { code: string }
  qq: QqAccount
  apple: { openid: string; identityToken: string }
}
export type Messenger = keyof Vouchers

/** The accounts on this phone that can vouch for the player. A way that is missing here is not offered. */
type WaysToSignIn = { [M in Messenger]?: () => Promise<Vouchers[M]> }

/** A browser has none: there, players use their phone number or e-mail. */
export const waysToSignIn: WaysToSignIn = {}

import { Refusal } from '../api'

/** Accounts of other services that a player can sign in with, and what players call them. */
const names = { wechat: '微信', qq: 'QQ', apple: 'Apple' } as const
export type Messenger = keyof typeof names

/** Asks the messenger who holds this credential; nothing when it doesn't know it. */
type Check = (credential: string) => Promise<string | undefined>

const connected: Partial<Record<Messenger, Check>> = {}

/** Opens a way to sign in. Without it, the way is refused. */
export const connectMessenger = (messenger: Messenger, check: Check | undefined) => void (connected[messenger] = check)

export const isConnected = (messenger: Messenger) => Boolean(connected[messenger])

/** Who the messenger says this is. What the app itself claims about it counts for nothing. */
export async function identify(messenger: Messenger, credential: string | undefined): Promise<string> {
  const check = connected[messenger]
  if (!check) throw new Refusal(`${names[messenger]}登录暂未开通，请使用手机号或邮箱登录`)
  const id = credential && (await check(credential))
  if (!id) throw new Refusal('授权已失效，请重试')
  return id
}

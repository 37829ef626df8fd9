/*
 * Signs a player in through an outside account. The platform yields a voucher, the matching API
 * call trades it for a sign-in reply, and enter starts the session and picks the next page.
 */
import * as API from '@/api'
import { dataOf, isDone } from '@/api/granted'
import { busy } from '@/components/kit/dialogs'
import { toast } from '@/components/kit/toast'
import { type Messenger, type Vouchers, waysToSignIn } from '@/platform/signIn'
import { type ApiReply } from '../../../../protocol/replies'
import type { SignInReply } from '../../../../protocol/records'
import { type BoundType, enter } from './enter'
import { thisPhone } from './thisPhone'

/**
 * A refusal becomes undefined, so unifiedLogin handles it like a thrown error: one toast, no
 * session.
 */
const payload = (reply: ApiReply<SignInReply>) => (isDone(reply) ? reply : undefined)

/** Who checks what the messenger vouches for. */
const asks: { [M in Messenger]: (voucher: Vouchers[M]) => Promise<Partial<SignInReply> | undefined> } = {
  wechat: async (voucher) => payload(await API.user.wechatLogin({ ...voucher, ...thisPhone() })),
  qq: async (voucher) => payload(await API.user.qqLogin({ ...voucher, ...thisPhone() })),
  apple: async (voucher) => dataOf(await API.chat.iosLogin({ ...voucher, ...thisPhone() })),
}
/**
 * The bind-phone page and codeKinds know these short names, so 'apple' has to travel on as 'ios'.
 */
const types: Record<Messenger, BoundType> = { wechat: 'wx', qq: 'qq', apple: 'ios' }

/** Signs in with an account that this phone has elsewhere. Who turns back there sees nothing of it here. */
export async function unifiedLogin<M extends Messenger>(messenger: M) {
  // An unavailable messenger and a rejected request both give undefined, which ends the attempt
  // without a toast.
  const voucher = await waysToSignIn[messenger]?.().catch(() => undefined)
  if (!voucher) return
  const reply = await busy('登录中...', asks[messenger](voucher)).catch(() => undefined)
  if (!reply) return toast('登录失败，请重试')
  await enter(reply, types[messenger])
}

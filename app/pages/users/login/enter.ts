import { toast } from '@/components/kit/toast'
import { claimInvitation } from '@/components/sharing/invitation'
import { relaunch } from '@/navigation'
import { waysToSignIn } from '@/platform/signIn'
import { HOME } from '@/routes'
import { startSession } from '@/session'
import type { SignInReply } from '../../../../protocol/records'
import { handOver } from './handOver'

/** A messenger, as the bind-phone page calls it. */
export type BoundType = 'wx' | 'qq' | 'ios'
/** What the player signed in with. */
export type Way = 'code' | 'password' | BoundType

/** Where the player goes after signing in: to what is still missing, the most important first, or home. */
function pageAfter({ needReg, needBindPhone, needBindThird }: Partial<SignInReply>, way: Way): string {
  const byMessenger = way !== 'code' && way !== 'password'
  if (needBindPhone === 1 && byMessenger) return `/pages/users/login/getPhone?type=${way}`
  if (needReg === 1) return '/pages/users/login/perfectInfo'
  if (needBindThird === 1 && way === 'code' && waysToSignIn.wechat) return '/pages/users/login/authLogin'
  return HOME
}

/** The service has let the player in. */
export async function enter(reply: Partial<SignInReply>, way: Way) {
  const { uId, needReg = 0 } = reply
  if (!uId) return toast('登录失败，请重试')
  delete handOver.registration
  startSession({ uId, needReg })
  if (needReg === 1) void claimInvitation()
  await relaunch(pageAfter(reply, way))
}

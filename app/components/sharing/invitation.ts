import * as API from '@/api'
import { quietly } from '@/api/granted'
import { toast } from '@/components/kit/toast'
import { config } from '@/config'
import { clipboard } from '@/platform/clipboard'
import { messengers, share, type Shared } from '@/platform/share'
import { storage } from '@/platform/storage'
import { useMyPublic } from '@/store/my_public'

/** The link that invites somebody into the app. It carries the player's own code, which is their public number. */
export const invitationLink = () => `${config.shareHref}?${new URLSearchParams({ invite: String(useMyPublic().korvaneId ?? '') })}`

/** Asks others into the app. */
export const invitationTo = (title: string): Shared => ({ title, text: `快来玩${config.appName}，好友送你大礼包！`, url: invitationLink() })
/** What many can see is counted. */
export const countShare = () => void API.user.reportShare().catch(() => {})

const KEY = 'inviteCode'
/** Whoever came by such a link finds the code where it is asked for. */
export function keepInvitation(opened: string) {
  const code = new URL(opened).searchParams.get('invite')
  if (code) storage.set(KEY, code)
}
export const keptInvitation = () => storage.get<string>(KEY) ?? ''

/** From the first sign-in on, a newcomer belongs to whoever sent the link. A code that could not be sent still stands where it is asked for. */
export async function claimInvitation() {
  const inviteCode = keptInvitation()
  if (inviteCode && (await quietly(API.user.bindInviteCode({ inviteCode })))) storage.remove(KEY)
}

/** Passes something on by the best way that this phone has. Answers whether it is on its way. */
export async function passOn(shared: Shared): Promise<boolean> {
  const { wechat } = messengers
  if (wechat && !(await wechat.isInstalled())) {
    toast('请先安装微信')
    return false
  }
  if (wechat || share.available) {
    const sent = await (wechat?.send(shared, 'friend') ?? share.send(shared))
    if (sent) toast('分享成功')
    return sent
  }
  const copied = await clipboard.write(`${shared.text}\n${shared.url}`)
  toast(copied ? '链接已复制，发给朋友吧' : '复制失败')
  return copied
}

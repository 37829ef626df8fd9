import * as API from '@/api'
import { passOn } from '@/components/sharing/invitation'
import { config } from '@/config'
import type { Shared } from '@/platform/share'
import { useMyPublic } from '@/store/my_public'
import type { Family } from '../../../protocol/endpoints/family'

/** The way into a family for somebody outside the app. It carries the sharer's code, which is their public number, and names itself by the time. */
function recruitLink(family_id: number) {
  const invite = String(useMyPublic().korvaneId ?? '')
  const query = new URLSearchParams({ family_id: String(family_id), invite, t: String(Date.now()) })
  return new URL(`pages/family/detail/detail?${query}`, config.shareHref).href
}

export const recruitment = (id: number, known?: Family): Shared => ({
  title: `${config.appWordage}${known?.family_name ?? ''}家族`,
  text: '周常开黑，专业复盘，氛围好，水平高，杜绝贴脸和无聊。就差你了，点我加入>>',
  url: recruitLink(id),
})

/** What went out counts for the week's tasks. */
export const countFamilyShare = () => API.family.Sharebonus().catch(() => undefined)

export async function shareFamily(id: number, known?: Family) {
  if (await passOn(recruitment(id, known))) await countFamilyShare()
}

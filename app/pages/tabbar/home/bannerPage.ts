import { config } from '@/config'
import type { Banner } from '../../../../protocol/endpoints/activity'

type Link = Pick<Banner, 'dravel_link_url' | 'acitivity_id'>

/** The page that a banner leads to, or nothing. A site outside the app opens inside it, and learns nobody's account. */
export function bannerPage({ dravel_link_url: link, acitivity_id }: Link): string | undefined {
  // So do the service's own pages, which stand beside those of the app.
  if (/^(https?:\/\/|\/(?!pages\/|\/))/.test(link)) {
    return `/pages/activity/activityWeb/activityWeb?${new URLSearchParams({ url: link, appSource: String(config.appSource) })}`
  }
  if (!link.startsWith('/pages/')) return undefined
  return acitivity_id ? `${link}${link.includes('?') ? '&' : '?'}acitivity_id=${acitivity_id}` : link
}

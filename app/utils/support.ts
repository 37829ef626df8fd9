import { config } from '@/config'

/** Leads to a person who helps: the support chat in WeChat, or a letter where the build names no such chat. */
export function openWechatCustomerService() {
  if (config.appCustomerUrl) window.open(config.appCustomerUrl, '_blank', 'noopener')
  else location.href = `mailto:${config.mailbox}`
}

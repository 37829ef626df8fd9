import { talkTo } from '@/components/chat/openTalk'
import { config } from '@/config'
import { CUSTOMER_SERVICE } from '../../../protocol/people'

/** Leads to a person who helps: the support chat in WeChat, or a talk in the app where the build names no such chat. */
export function openWechatCustomerService() {
  if (config.appCustomerUrl) window.open(config.appCustomerUrl, '_blank', 'noopener')
  else void talkTo(CUSTOMER_SERVICE, '客服繁忙，请稍后再试')
}

import * as API from '@/api'
import { dataOf, granted } from '@/api/granted'
import { open } from '@/navigation'
import { fillIn } from '@/composables/useKept'
import { CUSTOMER_SERVICE } from '../../../protocol/people'
import { putTalk } from './talks'

/** The address names the other side by number alone: anybody could have written more into a link. */
export const openTalk = (receiver_id: number) => open(`/pages/affair/chatDetail/chatDetail?receiver_id=${receiver_id}`)

/** Opens the talk with the customer service, with what it is about already in the line. */
export async function appeal(about: string) {
  fillIn(`talk ${CUSTOMER_SERVICE}`, { text: `申诉：${about}。` })
  await talkTo(CUSTOMER_SERVICE, '客服繁忙，请稍后再试')
}

/** Opens the private talk with somebody, by their public number. */
export async function talkTo(receiver_id: number, refused = '暂时不能聊天，请稍后再试') {
  const talk = dataOf(await granted(API.chat.createChat({ receiver_id }), refused, refused))
  if (!talk) return
  putTalk(talk)
  await openTalk(talk.receiver_id)
}

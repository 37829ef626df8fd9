/*
 * Opens the chat page with the whole conversation as JSON in its address, which URLSearchParams
 * escapes.
 */
import * as API from '@/api'
import { dataOf, granted } from '@/api/granted'
import { open } from '@/navigation'
import { storage } from '@/platform/storage'
import type { Conversation } from '../../../protocol/records'

export const openTalk = (talk: Conversation) => open(`/pages/affair/chatDetail/chatDetail?${new URLSearchParams({ userInfo: JSON.stringify(talk) })}`)

/** Opens the private talk with somebody, by their public number. */
export async function talkTo(receiver_id: number, refused = '暂时不能聊天，请稍后再试') {
  const talk = dataOf(await granted(API.chat.createChat({ receiver_id }), refused, refused))
  if (!talk) return
  // Stored before the page opens, and taken from the reply, not from the argument.
  storage.set('chatId', talk.receiver_id)
  await openTalk(talk)
}

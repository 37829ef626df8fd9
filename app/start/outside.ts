import { pushWords } from '@/components/notices/pushWords'
import { notifications } from '@/platform/notifications'
import { useMyPublic } from '@/store/my_public'
import type { ChatMessage } from '../../protocol/records'
import type { SocketEvent, SocketEvents } from '../../protocol/socket'

/** What a message is, where it isn't a text. */
const kinds: Partial<Record<ChatMessage['msg_type'], string>> = {
  11: '送给你一份礼物',
  12: '邀请你进房间',
  13: '发来一张图片',
  20: '邀请你加入家族',
}

interface Words {
  name: string
  text: string
}
const words: { [Event in SocketEvent]?: (content: SocketEvents[Event]) => Words | undefined } = {
  event_talk({ data }) {
    const message = data.at(-1)
    if (!message || message.user_id === useMyPublic().userInfo.userBase.korvaneId) return undefined
    return { name: message.nickname, text: kinds[message.msg_type] ?? message.content }
  },
  PushNotice: (notice) => pushWords(notice),
}

/** While the app is out of sight, the phone itself says who wants something from the player. */
export function tellOutside(event: SocketEvent, content: unknown) {
  if (document.visibilityState === 'visible') return
  const said = (words[event] as ((content: unknown) => Words | undefined) | undefined)?.(content)
  if (said) notifications.show(said.name, said.text)
}

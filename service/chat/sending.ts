import { chat } from '../../protocol/endpoints/chat'
import { CUSTOMER_SERVICE } from '../../protocol/people'
import type { ChatMessage } from '../../protocol/records'
import type { Account } from '../accounts/account'
import { reaches } from '../accounts/blocks'
import { areFriends } from '../accounts/friends'
import { whoElse } from '../accounts/whoIs'
import { lineOf, typing } from '../accounts/words'
import { flag, numberIn, Refusal, serve, type Wire } from '../api'
import { onCommit, row, together } from '../database'
import { addFeat } from '../feats/feats'
import { hears, tell } from '../socket'
import { ownPicture, showPicture } from '../uploads/store'
import { addMessage, GIFT, type Message, PICTURE, ROOM, sentBefore, TEXT, threadOf } from './messages'
import { messageFrom, putOnTop, talkWith } from './talks'

/** What somebody sends: words, or a card with what `more` tells of it. */
interface Letter {
  kind?: Message['kind']
  text?: string
  more?: Partial<ChatMessage>
}

/** Both phones get the message itself, and how the talk stands in their list now. */
function tellOf(message: Message, from: Account, to: Account) {
  const [sender_id, receiver_id] = [from.korvaneId, to.korvaneId]
  const data = [messageFrom(message, from)]
  for (const [me, other] of [[from, to], ...(message.reached ? [[to, from] as const] : [])] as const) {
    if (hears(me.uId)) tell(me.uId, 'event_talk', { sender_id, receiver_id, data, talk: talkWith(me, other)! })
  }
}

/** Writes to somebody. What may not reach them stands in the sender's talk alone, with a mark and without a reason. */
export function send(from: Account, to: Account, { kind = TEXT, text = '', more }: Letter, requestId?: string): ChatMessage {
  return together(() => {
    const reached = flag(reaches(from, to))
    const people = { sender: from.korvaneId, receiver: to.korvaneId }
    const message = addMessage({ thread: threadOf(from, to), ...people, kind, text, more, reached }, requestId)
    putOnTop(from.uId, to.uId)
    if (reached) putOnTop(to.uId, from.uId)
    onCommit(() => tellOf(message, from, to))
    return messageFrom(message, from)
  })
}

/** Sends what a player has written or chosen by hand. Each sending has an id made by the phone: the same one again is the same message. */
export function write(
  { receiver_id, requestId }: Wire<{ receiver_id: number; requestId: string }>,
  from: Account,
  read: () => Letter,
): ChatMessage {
  const to = whoElse(receiver_id, from)
  if (!from.registered) throw new Refusal('请先完善资料')
  if (from.young === 1 && to.korvaneId !== CUSTOMER_SERVICE) throw new Refusal('青少年模式下只能给客服发消息')
  if (requestId && requestId.length > 64) throw new Refusal('请求无法识别')
  const before = requestId && sentBefore(threadOf(from, to), from.korvaneId, requestId)
  if (before) return messageFrom(before, from)
  return together(() => {
    const letter = read()
    // An invitation has a limit of its own for each friend: a long list of them can be asked at once.
    if (letter.kind !== ROOM) typing.spend(from.uId)
    addFeat(from, 'wrote', { other: to.uId })
    return send(from, to, letter, requestId)
  })
}

const LONGEST = 300
serve(chat.getSendUserChat, ({ text = '', ...given }, { account }) => write(given, account, () => ({ text: lineOf(text, LONGEST) })))

serve(chat.sendImg, ({ image = '', ...given }, { account }) =>
  write(given, account, () => {
    const own = ownPicture(image, account.uId)
    if (!own) throw new Refusal('请重新选择图片')
    showPicture(own)
    return { kind: PICTURE, more: { image: own } }
  }),
)

export const giftCard = (gift_id: number, gift_count: number): Letter => ({ kind: GIFT, more: { gift_id, gift_count } })

/** A gift stands in the talk by being paid. Whoever tells of it here only hears that it does. */
serve(chat.sendGift, ({ receiver_id, gift_id, gift_count }, { account }) => {
  const to = whoElse(receiver_id, account)
  const given = row<Message>(
    'select * from messages where thread = ? and sender = ? and kind = ? and more = ? order by id desc limit 1',
    threadOf(account, to),
    account.korvaneId,
    GIFT,
    JSON.stringify(giftCard(numberIn(gift_id), numberIn(gift_count)).more),
  )
  if (!given) throw new Refusal('礼物还没有送出')
  return messageFrom(given, account)
})

/** Who of a talk is there now: the other one, if they are friends. */
serve(chat.detail, ({ group_id }, { account }) => {
  const other = whoElse(group_id, account)
  const isThere = hears(other.uId) && areFriends(account.uId, other.uId) && reaches(account, other) && reaches(other, account)
  const online_user_list = isThere ? [{ avatar: other.portrait }] : []
  return { online_user_list, online_user_count: online_user_list.length }
})

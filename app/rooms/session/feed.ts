import { lineTypes } from '../../../protocol/lines'
import type { SeatEntry, UserBase } from '../../../protocol/records'
import { LEADER, WATCHING } from '../../../protocol/rooms'
import type { CommentMessage, Feed, GiftMessage } from '../../../protocol/status'
import { called } from '../seats'

/** A gift on its way to the screen. */
export interface GiftQueueItem {
  mId: number
  fromUser: string
  fromAvat: string
  toUser: string
  toAvat: string
  giftId: number
  giftName: string
  giftNum: number
  giftImg: string
  isSvga: number
  giftIndex: string
  picUrl: string
  is_full: number
}

/** How a player comes into the room; it waits for its turn among the gifts that fill the screen. */
interface EntranceEffectItem {
  EntrySvga: true
  picUrl: string
  is_full: number
  user: UserBase
}
export type FullScreenItem = GiftQueueItem | EntranceEffectItem

/** How far the feed was read. Who comes into a room doesn't see its history played again. */
export const feedStart = {
  lastMsgId: 0,
  /** No reply was read yet. */
  onceMsg: true,
}
type FeedCursor = typeof feedStart

type Message = GiftMessage | CommentMessage
const isGift = (message: Message): message is GiftMessage =>
  message.mType === lineTypes.gift && Boolean(message.user && (message as GiftMessage).yuser)
const isComment = (message: Message): message is CommentMessage => message.mType === lineTypes.comment && Boolean(message.user)

/** An animated gift plays over the room; any other passes by as a banner. */
const isAnimated = (gift: Pick<GiftMessage, 'isSvga' | 'isFull'>) => gift.isSvga === 1 && gift.isFull === 0

/** At a table people are called by their seats; who has no number is introduced. */
const titles: Partial<Record<number, string>> = { [WATCHING]: '[观众]', [LEADER]: '[说书人]' }
const named = ({ userBase, userGame }: SeatEntry) => `${titles[userGame.seqId] ?? `${called(userGame.seqId)} `}${userBase.nickName}`

const queued = (gift: GiftMessage): GiftQueueItem => ({
  mId: gift.mId,
  fromUser: named(gift.user),
  fromAvat: gift.user.userBase.cdnPortraitUrl,
  toUser: named(gift.yuser),
  toAvat: gift.yuser.userBase.cdnPortraitUrl,
  giftId: gift.giftId,
  giftName: gift.name,
  giftNum: gift.giftCount,
  giftImg: gift.picThumb,
  isSvga: gift.isSvga,
  giftIndex: gift.isSvga === 1 ? gift.picIndex : '',
  picUrl: gift.picUrl,
  is_full: gift.isFull,
})

interface FeedRead {
  cursor: FeedCursor
  banners: GiftQueueItem[]
  animations: GiftQueueItem[]
  comments: CommentMessage[]
}

/** Reads one reply of the feed. "ping" and a failure leave the cursor where it is. */
export function readFeed({ lastMsgId, onceMsg }: FeedCursor, feed: Feed | 'ping' | undefined): FeedRead {
  const told = !feed || feed === 'ping' ? undefined : feed
  const items = (told?.msgList?.msg ?? []).filter(({ mId }) => mId > lastMsgId).toReversed()
  // The first reply is the room's past. What comes after it is new to the player, also when the past was empty.
  const shown = onceMsg ? [] : items
  const gifts = shown.filter(isGift)
  return {
    cursor: { lastMsgId: Math.max(lastMsgId, told?.lastMId || 0, ...items.map(({ mId }) => mId)), onceMsg: false },
    banners: gifts.filter((gift) => !isAnimated(gift)).map(queued),
    animations: gifts.filter(isAnimated).map(queued),
    comments: shown.filter(isComment),
  }
}

import { lineTypes } from '../../../protocol/lines'
import type { UserBase } from '../../../protocol/records'
import type { CommentMessage, Feed, GiftMessage } from '../../../protocol/status'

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
export interface EntranceEffectItem {
  EntrySvga: true
  picUrl: string
  is_full: number
  user: UserBase
}
export type FullScreenItem = GiftQueueItem | EntranceEffectItem

/** How far the feed was read. Who comes into a room doesn't see its history played again. */
export interface FeedCursor {
  lastMsgId: number
  /** No reply was read yet; no gift, no comment was seen yet. */
  onceMsg: boolean
  onceGift: boolean
  onceDanMu: boolean
  lastGiftId: number
  lastDanMuId: number
}

export const feedStart: FeedCursor = {
  lastMsgId: 0,
  onceMsg: true,
  onceGift: true,
  onceDanMu: true,
  lastGiftId: 0,
  lastDanMuId: 0,
}

type Message = GiftMessage | CommentMessage
const isGift = (message: Message): message is GiftMessage =>
  message.mType === lineTypes.gift && Boolean(message.user && (message as GiftMessage).yuser)
const isComment = (message: Message): message is CommentMessage => message.mType === lineTypes.comment && Boolean(message.user)

/** An animated gift plays over the room; any other passes by as a banner. */
const isAnimated = (gift: Pick<GiftMessage, 'isSvga' | 'isFull'>) => gift.isSvga === 1 && gift.isFull === 0

const queued = (gift: GiftMessage): GiftQueueItem => ({
  mId: gift.mId,
  fromUser: gift.user.userBase.nickName,
  fromAvat: gift.user.userBase.cdnPortraitUrl,
  toUser: gift.yuser.userBase.nickName,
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

const newest = (items: Message[], known: number) => Math.max(known, ...items.map(({ mId }) => mId))
const ids = (items: Message[]) => items.map(({ mId }) => String(mId))

export interface FeedNews {
  cursor: FeedCursor
  banners: GiftQueueItem[]
  animations: GiftQueueItem[]
  comments: CommentMessage[]
  /** What the first batch brought, by id: known, and not to be shown. */
  seen: { overGiftIdList?: string[]; overSvgaGiftIdList?: string[]; overDanMuIdList?: string[] }
}

/** Reads one reply of the feed. "ping" and a failure leave the cursor where it is. */
export function readFeed(held: FeedCursor, feed: Feed | 'ping' | undefined): FeedNews {
  const { lastMsgId, onceMsg, onceGift, onceDanMu, lastGiftId, lastDanMuId } = held
  const nothing = { banners: [], animations: [], comments: [], seen: {} }
  const cursor = { lastMsgId, onceMsg: false, onceGift, onceDanMu, lastGiftId, lastDanMuId }
  if (!feed || feed === 'ping') return { ...nothing, cursor }

  cursor.lastMsgId = Math.max(lastMsgId, feed.lastMId || 0)
  const batch = feed.msgList?.msg ?? []
  if (!batch.length) return { ...nothing, cursor }

  const items = batch.filter(({ mId }) => mId > lastMsgId).toReversed()
  const gifts = items.filter(isGift)
  const comments = items.filter(isComment)
  // The first reply is the room's past. What comes after it is new to the player, also when the past was empty.
  const shown = gifts.filter(({ mId }) => !onceMsg && mId > lastGiftId)
  const isBanner = (gift: GiftMessage) => !isAnimated(gift)

  return {
    cursor: {
      ...cursor,
      onceGift: false,
      onceDanMu: false,
      lastGiftId: newest(gifts, lastGiftId),
      lastDanMuId: newest(comments, lastDanMuId),
    },
    banners: shown.filter(isBanner).map(queued),
    animations: shown.filter(isAnimated).map(queued),
    comments: comments.filter(({ mId }) => !onceMsg && mId > lastDanMuId),
    seen: {
      ...(onceGift && { overGiftIdList: ids(gifts.filter(isBanner)), overSvgaGiftIdList: ids(gifts.filter(isAnimated)) }),
      ...(onceDanMu && { overDanMuIdList: ids(comments) }),
    },
  }
}

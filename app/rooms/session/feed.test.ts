/*
 * Checks how readFeed sorts gifts and comments into banners, animations and comments, and how its
 * cursor moves from one reply to the next. Messages are written oldest first in the tests; the
 * feed helper reverses them into the service's order, and readFeed has to turn them back. Most
 * cases start from a cursor that has already read messages 10 and 11.
 */
import { describe, expect, it } from 'vitest'
import type { CommentMessage, Feed, GiftMessage } from '../../../protocol/status'
import { feedStart, readFeed } from './feed'

/**
 * Seat 0 is the default, which is why the names below begin with "1号".
 */
const who = (nickName: string, seqId = 0) => ({ userBase: { nickName, cdnPortraitUrl: `${nickName}.jpg` }, userGame: { seqId } })
const gift = (mId: number, more: Partial<GiftMessage> = {}) =>
  ({
    mId,
    mType: 3,
    user: who('阿 梨'),
    yuser: who('北巷'),
    giftId: 1,
    name: '玫瑰',
    giftCount: 2,
    picIndex: '9',
    isSvga: 0,
    isFull: 0,
    ...more,
  }) as GiftMessage
const comment = (mId: number) => ({ mId, mType: 4, content: '加油', user: who('小满') }) as CommentMessage
/** As the service sends them: newest first. */
const feed = (...msg: (GiftMessage | CommentMessage)[]): Feed => ({
  msgList: { msgNum: msg.length, msg: msg.toReversed() },
  lastMId: msg.at(-1)?.mId ?? 0,
})
const ids = (items: { mId: number }[]) => items.map(({ mId }) => mId)

/** Where somebody stands who has seen the first batch. */
const inside = readFeed(feedStart, feed(gift(10), comment(11))).cursor

describe('the feed of gifts and comments', () => {
  it('does not play what happened before the player came', () => {
    // The starting cursor still has onceMsg set, so all three items are withheld, yet the cursor
    // moves on to 12 and they won't come up later.
    const read = readFeed(feedStart, feed(gift(10), gift(11, { isSvga: 1 }), comment(12)))
    expect([read.banners, read.animations, read.comments]).toEqual([[], [], []])
    expect(read.cursor.lastMsgId).toBe(12)
  })

  it('shows everything that comes after an empty beginning', () => {
    // An empty first reply still clears onceMsg and leaves lastMsgId at 0, so 3, 4 and 5 all count
    // as new.
    const empty = readFeed(feedStart, feed()).cursor
    const read = readFeed(empty, feed(gift(3), gift(4), comment(5)))
    expect([ids(read.banners), ids(read.comments)]).toEqual([[3, 4], [5]])
  })

  it('shows what is new, oldest first, each on its lane', () => {
    // Gift 10 is not above the cursor's 11 and is dropped. Gift 14 is animated but also has isFull
    // 1, so it goes to the banners, while 13 plays as an animation.
    const read = readFeed(inside, feed(gift(10), gift(12), gift(13, { isSvga: 1 }), gift(14, { isSvga: 1, isFull: 1 }), comment(15)))
    expect([ids(read.banners), ids(read.animations), ids(read.comments)]).toEqual([[12, 14], [13], [15]])
    // A gift with isSvga 0 loses its picIndex "9"; gift 14 has isSvga 1 and keeps it.
    expect(read.banners[0]).toMatchObject({ fromUser: '1号 阿 梨', toUser: '1号 北巷', giftIndex: '' })
    expect(read.banners[1]).toMatchObject({ giftIndex: '9' })
  })

  it('loses nothing to a reply without anything new, and one item to a broken one', () => {
    // Each reply is read with the cursor left by the one before; after both, lastMsgId is still
    // 11.
    const after = [undefined, 'ping' as const].reduce((cursor, reply) => readFeed(cursor, reply).cursor, inside)
    // Without a receiver it doesn't pass as a gift, so it is left out before its names are read,
    // and gift 13 still arrives.
    const broken = { ...gift(12), yuser: undefined } as unknown as GiftMessage
    expect(ids(readFeed(after, feed(broken, gift(13))).banners)).toEqual([13])
  })

  it('introduces who has no number at the table', () => {
    // Counted as ordinary seats, -1 and 15 would be called "0号" and "16号"; their titles replace
    // the number.
    const [banner] = readFeed(inside, feed(gift(12, { user: who('小满', -1), yuser: who('北巷', 15) } as Partial<GiftMessage>))).banners
    expect(banner).toMatchObject({ fromUser: '[观众]小满', toUser: '[说书人]北巷' })
  })
})

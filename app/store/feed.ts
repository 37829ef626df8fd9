import { defineStore } from 'pinia'
import { feedStart, type FullScreenItem, type GiftQueueItem, readFeed } from '@/rooms/session/feed'
import type { CommentMessage, Feed } from '../../protocol/status'
import { queues, setters } from './setters'

const state = () => ({
  ...feedStart,
  waitGiftList: [] as GiftQueueItem[],
  waitSvgaGiftList: [] as GiftQueueItem[],
  waitFullSvgaGiftList: [] as FullScreenItem[],
  waitDanMuList: [] as CommentMessage[],
  /** The gift panel is open: what passes by makes way for it. */
  showGiftsList: false,
  /** Something fills the screen. */
  isFullSvgaLock: false,
})
type State = ReturnType<typeof state>

/** The feed of the player's room: gifts and comments that wait to be shown. Leaving the room empties it. */
export const useFeed = defineStore('feed', {
  state,

  actions: {
    ...setters<State>()('showGiftsList', 'isFullSvgaLock'),
    ...queues<State>()('waitGiftList', 'waitSvgaGiftList', 'waitFullSvgaGiftList', 'waitDanMuList'),
    take(feed: Feed | 'ping' | undefined) {
      const { cursor, banners, animations, comments } = readFeed(this, feed)
      Object.assign(this, cursor)
      this.waitGiftList.push(...banners)
      this.waitSvgaGiftList.push(...animations)
      this.waitFullSvgaGiftList.push(...animations)
      this.waitDanMuList.push(...comments)
    },
  },
})

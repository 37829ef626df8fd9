import { defineStore } from 'pinia'
import * as API from '@/api'
import { dataOf, isDone } from '@/api/granted'
import { serverSeconds } from '@/utils/clock'
import type { DotType } from '../../protocol/dots'
import type { RedDotItem } from '../../protocol/records'
import type { RewardPart } from '../../protocol/rewards'

export { dots, type DotType } from '../../protocol/dots'

const isAbout = (item: RedDotItem, id: number | string) => item.relation_ids.split(',').some((related) => related.trim() === String(id))

/** What the player has not looked at yet. The server decides; an entry may end by itself. */
export const useNotification = defineStore('notification', {
  state: () => ({
    items: [] as RedDotItem[],
    /** Whole seconds, moved on as entries run out. */
    now: serverSeconds(),
  }),

  getters: {
    live: ({ items, now }) => items.filter(({ disable_time }) => disable_time <= 0 || disable_time > now),
    /** Is there something new in this feature, or about this one thing of it? */
    showRedDot() {
      return (type: DotType, id?: number | string): boolean =>
        this.live.some((item) => Number(item.type) === type && (id === undefined || isAbout(item, id)))
    },
  },

  actions: {
    updateRedDotEvent({ data, isReplace = false }: { data: RedDotItem[]; isReplace?: boolean }) {
      const known = isReplace ? [] : this.items
      const fresh = data.filter((item) => !known.some(({ id }) => String(id) === String(item.id)))
      this.items = [...known, ...fresh]
      this.tick()
    },
    tick() {
      this.now = serverSeconds()
    },

    async loadRedDots() {
      const data = dataOf(await API.notification.getAllRedDot())
      if (data) this.updateRedDotEvent({ data, isReplace: true })
    },

    /** The player has looked: one thing of the feature, or all of it. Answers everything that this brought, and nothing where there was no dot. */
    async clearRedDot({ type, id }: { type: DotType; id?: number | string }) {
      const seen = this.live.filter((item) => Number(item.type) === type && (id === undefined || isAbout(item, id)))
      const rewards: RewardPart[] = []
      for (const item of seen) {
        const reply = await API.notification.clearRedDot({ id: item.id })
        if (!isDone(reply)) return rewards.length ? rewards : undefined
        rewards.push(...(reply.data ?? []))
      }
      if (seen.length) await this.loadRedDots()
      return rewards.length ? rewards : undefined
    },
  },
})

/** The player has looked at a feature, or at one thing of it: no dot has to lead there any more. Without an answer, it stays. */
export const markSeen = (type: DotType, id?: number | string) =>
  void useNotification()
    .clearRedDot({ type, id })
    .catch(() => {})

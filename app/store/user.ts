import { defineStore } from 'pinia'
import type { PrizeNotice } from '../../protocol/records'
import type { PushNotice } from '../../protocol/socket'

/** A prize or a bonus, and which of the two claims it. */
type QueuedPrize = PrizeNotice & { rType: 'win' | 'reg' }

let ticking: ReturnType<typeof setInterval> | undefined

/** Prizes that wait to be claimed, the pending push notice, and the pause before another code. */
export const useUser = defineStore('user', {
  state: () => ({
    winningPrizesList: [] as QueuedPrize[],
    PushNoticeConetnt: undefined as PushNotice | undefined,
    /** Seconds until another code may be asked for. */
    countDownTime: 0,
  }),

  actions: {
    /** The service names a prize again at every start until it is claimed. */
    pushWinningPrizesList(prize: QueuedPrize) {
      if (prize.id && !this.winningPrizesList.some(({ id }) => id === prize.id)) this.winningPrizesList.push(prize)
    },
    shiftWinningPrizesList() {
      this.winningPrizesList.shift()
    },
    setPushNoticeConetnt(notice?: PushNotice) {
      this.PushNoticeConetnt = notice
    },

    setDownTimer(seconds: number) {
      this.countDownTime = Math.max(0, seconds || 0)
      if (!this.countDownTime) {
        clearInterval(ticking)
        ticking = undefined
      } else ticking ??= setInterval(() => this.setDownTimer(this.countDownTime - 1), 1000)
    },
  },
})

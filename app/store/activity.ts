import { defineStore } from 'pinia'
import * as API from '@/api'
import { isDone } from '@/api/granted'
import type { ActivityBonusNotice } from '../../protocol/socket'

type Board = Parameters<typeof API.activity.Nationalactivitylist>[0]
type BoardReply = Awaited<ReturnType<typeof API.activity.Nationalactivitylist>>

/** The ranking activity, bonus notices that wait, and the import of an edition. */
export const useActivity = defineStore('activity', {
  state: () => ({
    /** One board at a time, all of it from the same reply. */
    userList: [] as NonNullable<BoardReply['userList']>,
    curUserRank: 0 as number | string,
    curUserScore: 0,
    joinStatus: 0,
    todayGetStatus: 0,

    activity_bonus_notice: [] as ActivityBonusNotice[],
    /** 0 while no import runs. */
    json_upload_percent: 0,
  }),

  actions: {
    set_json_upload_percent(percent: number) {
      this.json_upload_percent = percent
    },
    push_activity_bonus_notice(notice: ActivityBonusNotice) {
      if (!this.activity_bonus_notice.some(({ id }) => id === notice.id)) this.activity_bonus_notice.push(notice)
    },
    remove_activity_bonus_notice(id: ActivityBonusNotice['id']) {
      const at = this.activity_bonus_notice.findIndex((notice) => notice.id === id)
      if (at >= 0) this.activity_bonus_notice.splice(at, 1)
    },
    setActivityData(reply: BoardReply) {
      this.userList = reply.userList ?? []
      this.curUserRank = reply.curUserRank || 0
      this.curUserScore = reply.curUserScore || 0
      this.joinStatus = reply.joinStatus || 0
      this.todayGetStatus = reply.todayGetStatus || 0
    },

    /** Without a wish: the first twenty of the first board. */
    async fetchNationalactivitylist(board: Partial<Board> = {}) {
      const reply = await API.activity.Nationalactivitylist({ type: 1, pageNum: 20, page: 1, activityId: 10002, ...board })
      if (isDone(reply)) this.setActivityData(reply)
      return reply
    },
  },
})

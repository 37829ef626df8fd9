import { defineStore } from 'pinia'
import * as API from '@/api'
import { isDone } from '@/api/granted'
import type { Family } from '../../protocol/endpoints/family'
import type { Task, TaskBox } from '../../protocol/endpoints/user'
import { useMyPublic } from './my_public'
import { setters } from './setters'

/** What a family's screen is divided into. */
const tabs = ['家族', '成员', '任务', '管理'] as const

const state = () => ({
  /** Every family that was looked at, by its number: each screen names its own. */
  families: {} as Record<number, Family>,
  taskList: [] as Task[],
  boxList: [] as TaskBox[],
  /** The own family's points of this week. */
  userActivity: 0,
  /** What the own family's screen shows. */
  tabIndex: 0,
})

export const useFamily = defineStore('family', {
  state,

  getters: {
    /** The player's own family; 0 without one. */
    familyId: () => Number(useMyPublic().userInfo.userBase.familyId ?? 0),
    familyInfo(): Family | undefined {
      return this.families[this.familyId]
    },
    /** 0 the player has no family, 1 it is this one, 2 it is another. */
    isMyFamily() {
      return (id: number): 0 | 1 | 2 => (this.familyId ? (this.familyId === id ? 1 : 2) : 0)
    },
    tabList() {
      return (id: number) => {
        const seen = this.isMyFamily(id) !== 1 ? 2 : this.families[id]?.can_control ? 4 : 3
        return tabs.slice(0, seen).map((text, key) => ({ key, text }))
      }
    },
  },

  actions: {
    ...setters<ReturnType<typeof state>>()('tabIndex'),

    async getFamilyInfo(family_id: number) {
      const reply = await API.family.getFamilyinfo({ family_id })
      if (isDone(reply) && reply.familyInfo) this.families[family_id] = reply.familyInfo
      return reply
    },
    async getTaskList() {
      const reply = await API.family.taskfamilydailylist({ family_id: this.familyId })
      if (isDone(reply)) this.taskList = reply.taskList ?? []
      return reply
    },
    async getBoxList() {
      const reply = await API.family.taskfamilyactivityboxlist()
      if (isDone(reply)) Object.assign(this, { boxList: reply.boxList ?? [], userActivity: reply.userActivity ?? 0 })
      return reply
    },
  },
})

/** How far a family has come on its way to the next level, in per cent. */
export const percentage = ({ family_experience, family_experience_next }: Family) =>
  family_experience_next > 0 ? Math.min(100, Math.round((family_experience / family_experience_next) * 10_000) / 100) : 0

/** Somebody waits to be taken in, and the viewer may decide. Without its own word, that right is the leader's. */
export const mayReview = ({ wait_examine_nums, can_examine, can_control }: Family) =>
  wait_examine_nums > 0 && (can_examine === 1 || can_control === 1)

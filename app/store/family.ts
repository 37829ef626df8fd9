import { defineStore } from 'pinia'
import * as API from '@/api'
import { isDone } from '@/api/granted'

type FamilyReply = Awaited<ReturnType<typeof API.family.getFamilyinfo>>

/** The player's family. */
export const useFamily = defineStore('family', {
  state: () => ({
    familyId: 0,
    familyInfo: undefined as FamilyReply['familyInfo'],
  }),

  actions: {
    setFamilyId(id: number) {
      this.familyId = id
      if (!id) this.familyInfo = undefined
    },
    async getFamilyInfo(family_id: number) {
      const reply = await API.family.getFamilyinfo({ family_id })
      if (!isDone(reply)) return
      this.familyId = family_id
      this.familyInfo = reply.familyInfo
    },
  },
})

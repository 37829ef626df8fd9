import { defineStore } from 'pinia'

/** Small things that the whole app shares. */
export const useMyCommon = defineStore('myCommon', {
  state: () => ({
    /** The app store is looking at this version: the home tab hides what is only for players. */
    examineStatus: 0,
    /** How long the last answer took, and on which path. */
    interface: { time: 0, url: '' },
  }),

  actions: {
    SET_EXAMINE_STATUS(status: number) {
      this.examineStatus = status
    },
    SET_INTERFACE(call: { time: number; url: string }) {
      this.interface = call
    },
  },
})

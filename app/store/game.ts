import { defineStore } from 'pinia'
import * as API from '@/api'
import { isDone } from '@/api/granted'
import { storage } from '@/platform/storage'
import type { Activity } from '../../protocol/endpoints/game'
import type { MedalNotice } from '../../protocol/records'
import { setters } from './setters'

interface HangingRoom {
  logo: string
  title: string
  gId: number
  zId: number
}

const storedList = <T>(key: string): T[] => {
  const value = storage.get(key)
  return Array.isArray(value) ? value : []
}

/** Whether medals are being reported, so that nothing is told twice. */
let reporting = false

const state = () => ({
  isSuccessful: false,
  prizeMoneyShow: false,
  sharePrizeH5Show: false,
  /** The contest on the home tab, and who leads it. */
  activeList: {} as Partial<Activity>,
  joinUserList: [] as { portrait: string; nick_name: string }[],
  /** The player sits in a room: no update may interrupt. */
  inGame: false,
  hangingRoom: undefined as HangingRoom | undefined,

  /** Earned and not yet shown, oldest first; shown and not yet told to the server. Both outlive a restart. */
  waitMedalArr: storedList<MedalNotice>('waitMedalArr'),
  overMedalArr: storedList<string>('overMedalArr'),
  /** The server knows that these were shown. A connection that opened a moment before may still bring them. */
  toldMedals: new Set<string>(),
})
type State = ReturnType<typeof state>

/** What rooms and home share: popup flags, the room left open behind, and earned medals on their way to the player. */
export const useGame = defineStore('game', {
  state,

  getters: {
    hangRoomBool: ({ hangingRoom }) => Boolean(hangingRoom),
  },

  actions: {
    ...setters<State>()('isSuccessful', 'prizeMoneyShow', 'sharePrizeH5Show', 'activeList', 'joinUserList', 'inGame'),
    setHangingRoom(room?: HangingRoom) {
      this.hangingRoom = room
    },

    pushWaitMedalArr(medal: MedalNotice) {
      const id = String(medal.id)
      if (this.toldMedals.has(id) || this.overMedalArr.includes(id)) return
      // One that waits is told anew when the next level has come closer.
      const known = this.waitMedalArr.findIndex((waiting) => String(waiting.id) === id)
      if (known >= 0) {
        this.waitMedalArr[known] = medal
        storage.set('waitMedalArr', this.waitMedalArr)
        return
      }
      // One that has risen again before anybody saw it is told once.
      const isLower = ({ color_pic }: MedalNotice) => color_pic === medal.color_pic
      for (const lower of this.waitMedalArr.filter(isLower)) this.pushOverMedalArr(lower.id)
      this.waitMedalArr = [...this.waitMedalArr.filter((waiting) => !isLower(waiting)), medal]
      storage.set('waitMedalArr', this.waitMedalArr)
    },
    shiftWaitMedalArr() {
      this.waitMedalArr.shift()
      storage.set('waitMedalArr', this.waitMedalArr)
    },
    pushOverMedalArr(id: number | string) {
      if (this.overMedalArr.includes(String(id))) return
      this.overMedalArr.push(String(id))
      storage.set('overMedalArr', this.overMedalArr)
    },
    dropOverMedal(id: string) {
      this.toldMedals.add(id)
      this.overMedalArr = this.overMedalArr.filter((other) => other !== id)
      storage.set('overMedalArr', this.overMedalArr)
    },

    /** Tells the server of every medal that was shown, one after the other. What it refuses or never hears waits for the next time. */
    async reportMedals() {
      if (reporting) return
      reporting = true
      try {
        const tried = new Set<string>()
        for (
          let id = this.overMedalArr[0];
          id !== undefined && storage.get('uid');
          id = this.overMedalArr.find((next) => !tried.has(next))
        ) {
          tried.add(id)
          const reply = await API.game.reportMedal({ id: Number(id) })
          if (isDone(reply)) this.dropOverMedal(id)
        }
      } catch {
        // No network: the next time the app comes to the front tells again.
      } finally {
        reporting = false
      }
    },
  },
})

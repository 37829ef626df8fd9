import { defineStore } from 'pinia'
import * as API from '@/api'
import { shows } from '@/api/changed'
import { isDone } from '@/api/granted'
import { device, type SystemInfo } from '@/platform/device'
import { storage } from '@/platform/storage'
import type { UserRecord } from '../../protocol/records'
import { setters } from './setters'

/** A profile as far as it is known: a stranger's is empty. */
export type KnownUser = { [K in keyof UserRecord]: Partial<UserRecord[K]> }

const complete = (user: Partial<KnownUser> | undefined): KnownUser => ({
  userBase: {},
  userAsset: {},
  userOutcome: {},
  userFollow: {},
  userMedal: {},
  ...(user && typeof user === 'object' ? user : undefined),
})

const state = () => ({
  appInfo: device.info() as SystemInfo,
  inputHeight: 0,
  userInfo: complete(storage.get('userInfo')),
  /** The tab of the home page that shows: 0 games, 1 family, 2 chat, 3 me. */
  currentTabIndex: 0,
})
type State = ReturnType<typeof state>

/** The signed-in player, and what every screen asks about the phone. */
export const useMyPublic = defineStore('my_public', {
  state,

  getters: {
    /** The player's public number, by which everybody else knows them; missing until it is known. */
    korvaneId: ({ userInfo }) => userInfo.userBase.korvaneId,
    isPhone: (state) => state.appInfo.platform === 'ios',
    isLong: ({ appInfo }) => appInfo.screenHeight / appInfo.screenWidth > 1.99 || appInfo.screenHeight / appInfo.screenWidth < 1.6,
    /** The family tab shows the player's own family; else the families to join. */
    showFamilysPage: ({ userInfo }) => Number(userInfo.userBase.familyId ?? 0) > 0,
  },

  actions: {
    ...setters<State>()('inputHeight', 'currentTabIndex'),
    setUserInfo(user?: Partial<KnownUser>) {
      this.userInfo = complete(user)
      storage.set('userInfo', this.userInfo)
    },

    /** Asks the server for the own profile. A refusal changes nothing; a failed request is the caller's. */
    async updateUserInfo() {
      const uId = storage.get<string>('uid')
      if (!uId) return
      const reply = await API.user.getUserInfo({ yUId: uId })
      // Somebody else may have signed in on this phone meanwhile.
      if (isDone(reply) && storage.get('uid') === uId) this.setUserInfo(reply.userList?.user[0])
    },

    /** Keeps a value that belongs to this player alone. */
    setStorageWithUser({ key, data }: { key: string; data: unknown }) {
      if (this.korvaneId) storage.set(`${key}_${this.korvaneId}`, data)
    },
    getStorageWithUser<T>(key: string): T | undefined {
      return this.korvaneId ? storage.get<T>(`${key}_${this.korvaneId}`) : undefined
    },
  },
})

/** Asks for the own profile anew, after something in it has changed. Without an answer, the old one stays. */
export const refreshProfile = () =>
  useMyPublic()
    .updateUserInfo()
    .catch(() => {})

shows.purse = (now) => {
  const store = useMyPublic()
  store.setUserInfo({ ...store.userInfo, userAsset: { ...store.userInfo.userAsset, ...now } })
}

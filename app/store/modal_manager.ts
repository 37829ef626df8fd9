import { defineStore } from 'pinia'
import type { LevelUpNotice, SignInCalendar } from '../../protocol/records'
import type { FamilyNotice, LoginNotice } from '../../protocol/socket'
import { useGame } from './game'
import { useUser } from './user'

/** What each popup shows. */
export interface ModalData {
  tutorialModal: undefined
  newbieJoinGroup: LoginNotice[]
  joinFamily: FamilyNotice | undefined
  inviteFamilyNotice: FamilyNotice | undefined
  importantNotice: { title: string; content: string }
  qsnian: undefined
  levelUpgrade: LevelUpNotice[]
  medal: undefined
  speakingNorms: undefined
  winningPrizes: undefined
  registrationSuccess: undefined
  prizeMoneyCompetition: undefined
  gloryBattlePass: LoginNotice[]
  initialTopUp: LoginNotice[]
  groupoid: LoginNotice[]
  signInReward: SignInCalendar
}
export type ModalName = keyof ModalData

/** Who comes first when several want the screen. */
export const modalOrder: readonly ModalName[] = [
  'tutorialModal',
  'newbieJoinGroup',
  'joinFamily',
  'inviteFamilyNotice',
  'importantNotice',
  'qsnian',
  'levelUpgrade',
  'medal',
  'speakingNorms',
  'winningPrizes',
  'registrationSuccess',
  'prizeMoneyCompetition',
  'gloryBattlePass',
  'initialTopUp',
  'groupoid',
  'signInReward',
]

/** These come up by what waits in a queue or by a flag, not by being raised. */
const ownConditions: Partial<Record<ModalName, () => boolean>> = {
  medal() {
    const { medalLock, waitMedalArr, overMedalArr } = useGame()
    const id = waitMedalArr[0]?.id
    return !medalLock && Boolean(id) && !overMedalArr.includes(String(id))
  },
  winningPrizes: () => useUser().winningPrizesList.length > 0,
  registrationSuccess: () => useGame().isSuccessful,
  prizeMoneyCompetition: () => useGame().prizeMoneyShow,
}

/** Popups are raised by name; the first in the order whose condition holds is the one to show. */
export const useModalManager = defineStore('modal_manager', {
  state: () => ({
    raised: {} as Partial<Record<ModalName, boolean>>,
    data: { levelUpgrade: [] } as Partial<ModalData>,
    /** The day on which each greeting of the service came up last. */
    greeted: {} as Partial<Record<ModalName, string>>,
  }),

  getters: {
    /** Everything that wants to show, the most important first. */
    waiting: ({ raised }): ModalName[] => modalOrder.filter((name) => ownConditions[name]?.() ?? raised[name]),
    currentModal(): ModalName | undefined {
      return this.waiting[0]
    },
  },

  actions: {
    showModal<Name extends ModalName>(name: Name, data?: ModalData[Name]) {
      this.data = { ...this.data, [name]: data }
      this.raised[name] = true
    },
    /** The service greets whenever the line comes back; the player sees each greeting once a day, or again after a restart. */
    greet<Name extends ModalName>(name: Name, data: ModalData[Name]) {
      const today = new Date().toDateString()
      if (this.greeted[name] === today) return
      this.greeted[name] = today
      this.showModal(name, data)
    },
    closeModal(name: ModalName) {
      this.raised[name] = false
      this.data = { ...this.data, [name]: name === 'levelUpgrade' ? [] : undefined }
    },

    /** Level-ups queue up inside their one popup. */
    pushLevelUpgrade(notice: LevelUpNotice) {
      const waiting = this.data.levelUpgrade ?? []
      if (notice.id && !waiting.some(({ id }) => String(id) === String(notice.id))) this.showModal('levelUpgrade', [...waiting, notice])
    },
    removeLevelUpgrade(id: number | string) {
      this.data = { ...this.data, levelUpgrade: (this.data.levelUpgrade ?? []).filter((notice) => String(notice.id) !== String(id)) }
    },
  },
})

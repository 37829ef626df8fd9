import { defineStore } from 'pinia'
import type { LevelUpNotice, SignInCalendar } from '../../protocol/records'
import type { FamilyNotice, LoginNotice } from '../../protocol/socket'
import { useGame } from './game'
import { useUser } from './user'

/** What each popup shows. */
interface ModalData {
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
const modalOrder: readonly ModalName[] = [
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
    const { waitMedalArr, overMedalArr } = useGame()
    const id = waitMedalArr[0]?.id
    return Boolean(id) && !overMedalArr.includes(String(id))
  },
  winningPrizes: () => useUser().winningPrizesList.length > 0,
  registrationSuccess: () => useGame().isSuccessful,
  prizeMoneyCompetition: () => useGame().prizeMoneyShow,
}

/** `visible` says that somebody raised it; whether it is its turn, `currentModal` tells. */
type ModalList = { [Name in ModalName]: { visible: boolean; data?: ModalData[Name] } }
type Change<Name extends ModalName> = { modalName: Name } & Partial<ModalList[Name]>

const nothingRaised = () => Object.fromEntries(modalOrder.map((name) => [name, { visible: false }])) as ModalList

/** Popups are raised by name; the first in the order whose condition holds is the one to show. */
export const useModalManager = defineStore('modal_manager', {
  state: () => ({
    modalList: nothingRaised(),
    /** The day on which each greeting of the service came up last. */
    greeted: {} as Partial<Record<ModalName, string>>,
  }),

  getters: {
    isModalVisible:
      ({ modalList }) =>
      (name: ModalName) =>
        modalList[name].visible,
    getModalData:
      ({ modalList }) =>
      <Name extends ModalName>(name: Name) =>
        modalList[name].data as ModalData[Name] | undefined,
    /** Everything that wants to show, the most important first. */
    waiting(): ModalName[] {
      return modalOrder.filter((name) => ownConditions[name]?.() ?? this.isModalVisible(name))
    },
    currentModal(): { name?: ModalName; show: boolean; data?: ModalData[ModalName] } {
      const [name] = this.waiting
      return name ? { name, show: true, data: this.getModalData(name) } : { show: false }
    },
  },

  actions: {
    /** Changes what is given, and leaves the rest. */
    setModalList<Name extends ModalName>({ modalName, ...change }: Change<Name>) {
      Object.assign(this.modalList[modalName], change)
    },
    showModal<Name extends ModalName>({ modalName, data }: { modalName: Name; data?: ModalData[Name] }) {
      this.setModalList({ modalName, visible: true, data } as Change<Name>)
    },
    /** The service greets whenever the connection comes back; the player sees each greeting once a day, or again after a restart. */
    greet<Name extends ModalName>(modalName: Name, data: ModalData[Name]) {
      const today = new Date().toDateString()
      if (this.greeted[modalName] === today) return
      this.greeted[modalName] = today
      this.showModal({ modalName, data })
    },
    closeModal(modalName: ModalName) {
      this.setModalList({ modalName, visible: false, data: undefined })
    },

    /** Level-ups queue up inside their one popup. */
    SET_CONTAINER_LEVE_UPGRADE_NOTICE(notice: LevelUpNotice) {
      const waiting = this.getModalData('levelUpgrade') ?? []
      if (!notice.id || waiting.some(({ id }) => String(id) === String(notice.id))) return
      this.showModal({ modalName: 'levelUpgrade', data: [...waiting, notice] })
    },
    REMOVE_CONTAINER_LEVE_UPGRADE_NOTICE(id: number | string) {
      const data = this.getModalData('levelUpgrade')?.filter((notice) => String(notice.id) !== String(id))
      this.setModalList({ modalName: 'levelUpgrade', data })
    },
  },
})

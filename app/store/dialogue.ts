import { defineStore } from 'pinia'
import { storage } from '@/platform/storage'
import type { Gift } from '../../protocol/endpoints/game'
import type { ChatMessage, Conversation } from '../../protocol/records'
import { setters } from './setters'

const state = () => ({
  records: [] as Conversation[],
  /** The messages of each open conversation, by the other's public number. */
  chatList: {} as Record<number, ChatMessage[]>,
  /** The catalogue of gifts, once somebody has asked for it. */
  giftLists: [] as Gift[],

  young: true,
  chenmiShow: false,

  /** A check for a new version, or its download, is under way; also when the app was opened anew meanwhile. */
  updateLock: storage.get('updateLock') === true,
  upgradeNotice: [] as string[],
  /** Many files are being fetched, and the share that is here, in per cent. */
  showFileProgress: false,
  updateFileCurrent: 0,

  /** Where the badge of a hanging room floats, in px from the top left corner. */
  movable: { x: 400, y: 560 },
})
type State = ReturnType<typeof state>

/** Private conversations, and how far downloads of the app itself have come. */
export const useDialogue = defineStore('dialogue', {
  state,

  getters: {
    /** All that is unread: the number on the tab is the sum of the bubbles below it. */
    unread: ({ records }) => records.reduce((sum, { unread_num }) => sum + Number(unread_num), 0),
  },

  actions: {
    ...setters<State>()('young', 'chenmiShow', 'upgradeNotice', 'showFileProgress', 'movable', 'updateFileCurrent'),
    setUpdateLock(locked: boolean) {
      this.updateLock = locked
      storage.set('updateLock', locked)
    },
    UPDATE_GIFT(gifts: Gift[]) {
      this.giftLists = gifts
    },
    UPDATE_DIALOGUE(records: Conversation[]) {
      this.records = records
    },
  },
})

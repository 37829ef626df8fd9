import { defineStore } from 'pinia'
import type { Gift } from '../../protocol/endpoints/game'
import type { ChatMessage, Conversation } from '../../protocol/records'
import { setters } from './setters'

const state = () => ({
  records: [] as Conversation[],
  /** The messages of each conversation, by the other's public number. */
  chatList: {} as Record<number, ChatMessage[]>,
  scrollNow: false,
  /** The catalogue of gifts, once somebody has asked for it. */
  giftLists: [] as Gift[],

  young: true,
  chenmiShow: false,

  /** A check for a new version, or its download, is under way. */
  updateLock: false,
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

  actions: {
    ...setters<State>()(
      'scrollNow',
      'young',
      'chenmiShow',
      'updateLock',
      'upgradeNotice',
      'showFileProgress',
      'movable',
      'updateFileCurrent',
    ),
    UPDATE_GIFT(gifts: Gift[]) {
      this.giftLists = gifts
    },
    UPDATE_DIALOGUE(records: Conversation[]) {
      this.records = records
    },
    /** Adds messages that arrived to the conversation with somebody, each once. */
    mergeChatList(other: number, messages: ChatMessage[]) {
      const before = this.chatList[other] ?? []
      const known = new Set(before.map(({ id }) => id))
      this.chatList[other] = [...before, ...messages.filter(({ id }) => !known.has(id) && known.add(id))]
    },
  },
})

import { defineStore } from 'pinia'
import type { ChatMessage, Conversation } from '../../protocol/records'

/** Private conversations, and how far downloads of the app itself have come. */
export const useDialogue = defineStore('dialogue', {
  state: () => ({
    records: [] as Conversation[],
    /** The messages of the conversation that is open. */
    chatList: [] as ChatMessage[],
    scrollNow: false,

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
  }),

  actions: {
    UPDATE_DIALOGUE(records: Conversation[]) {
      this.records = records
    },
    setChatList(messages: ChatMessage[]) {
      this.chatList = messages
    },
    /** Adds messages that arrived, each once. */
    mergeChatList(messages: ChatMessage[]) {
      const known = new Set(this.chatList.map(({ id }) => id))
      this.chatList = [...this.chatList, ...messages.filter(({ id }) => !known.has(id) && known.add(id))]
    },
    setScrollNow(scroll: boolean) {
      this.scrollNow = scroll
    },
    setYoung(young: boolean) {
      this.young = young
    },
    setChenmiShow(shown: boolean) {
      this.chenmiShow = shown
    },
    setUpdateLock(locked: boolean) {
      this.updateLock = locked
    },
    setUpgradeNotice(notes: string[]) {
      this.upgradeNotice = notes
    },
    setShowFileProgress(shown: boolean) {
      this.showFileProgress = shown
    },
    setMovable(place: { x: number; y: number }) {
      this.movable = place
    },
    setUpdateFileCurrent(percent: number) {
      this.updateFileCurrent = percent
    },
  },
})

import { defineStore } from 'pinia'
import * as API from '@/api'
import { isDone } from '@/api/granted'
import { toast } from '@/components/kit/toast'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { hindrance } from '@/rooms/session/door'
import { returnToRoom } from '@/rooms/session/hanging'
import { OFFLINE } from '@/rooms/session/waysIn'
import { serverNow } from '@/utils/clock'
import type { Flag } from '../../protocol/records'
import { useGame } from './game'
import { useModalManager } from './modal_manager'
import { useMyGame } from './my_game'
import { useRoads } from './roads'
import { useMyPublic } from './my_public'
import { setters } from './setters'

/** What the start check said about the player, and the dialogs that it opens. */
const state = () => ({
  /** A running game is known, or not yet ruled out. */
  progressGame: true,
  /** A room that a link named, waiting to be opened. */
  appOpenZoomId: 0,
  /** 0 while the real name has to be verified. */
  realName: undefined as Flag | undefined,
  realNameStatusShow: false,
  /** 1 on, 2 off. */
  youngStatus: undefined as 1 | 2 | undefined,
  youngStatusShow: false,
  canFillInviteCodeStatus: 0 as Flag,
  hasPhone: true,
})

type State = ReturnType<typeof state>

let checkTimer: ReturnType<typeof setTimeout> | undefined
let checking: Promise<boolean> | undefined

/** Whether the player may play at all: real name, teenager hours, and a game that still runs. */
export const useDoor = defineStore('door', {
  state,

  getters: {
    /** The real name still has to be verified. */
    realNameStatus: ({ realName }) => realName === 0,
  },

  actions: {
    ...setters<State>()('appOpenZoomId', 'realNameStatusShow', 'youngStatus', 'youngStatusShow', 'canFillInviteCodeStatus'),
    setRealNameStatus(status: Flag) {
      this.realName = status
    },

    /** Asks a moment later who the player is and whether a game still runs; of several calls the last one counts. */
    checkStartGame() {
      clearTimeout(checkTimer)
      checkTimer = setTimeout(async () => {
        if (!(await this.startCheck()) || this.progressGame) return
        const zId = this.appOpenZoomId
        this.appOpenZoomId = 0
        if (zId > 0) await useRoads().searchGame(zId)
      }, 1000)
    },

    /** Asks at once. Answers whether the service did; whoever still plays is led back to the game. */
    startCheck(): Promise<boolean> {
      const ask = async () => {
        const check = await API.game.checkStartGame({ deviceId: device.id() })
        if (!isDone(check)) return false
        this.realName = check.realNameStatus
        this.youngStatus = check.youngStatus ?? 2
        this.hasPhone = check.phoneStatus !== 0
        this.canFillInviteCodeStatus = check.canFillInviteCodeStatus ?? 0
        useMyPublic().setUserInfo(check.user)
        // The profile form and the rooms ask for these at once, long before the next check.
        storage.set('canChangeSex', check.canUpdateSexStatus === 1)
        storage.set('payAttackStatus', check.payAttackStatus)
        if (check.creditScore !== undefined && check.creditScore < 80 && check.creditContro === 0)
          useModalManager().showModal({ modalName: 'speakingNorms' })
        this.progressGame = Boolean(check.gId)
        const { gId, zId = 0, zroomGametype, zroomZtype, zroomSource } = check
        // Whoever left the room open behind chooses when to go back.
        if (gId && useGame().hangingRoom?.zId !== zId)
          await useRoads().sit({ gId, zId, gType: zroomGametype, zType: zroomZtype, source: zroomSource })
        return true
      }
      return (checking ??= ask()
        .catch(() => false)
        .finally(() => (checking = undefined)))
    },

    /** Whether the player may play at all. Says no by opening the dialog that helps. */
    async validateBeforeGame(): Promise<boolean> {
      clearTimeout(checkTimer)
      if (this.progressGame || this.realName === undefined) {
        if (!(await this.startCheck())) {
          toast(OFFLINE)
          return false
        }
        if (this.progressGame) {
          // Back in the game that still runs.
          if (useGame().hangRoomBool) await returnToRoom(useMyGame())
          toast('这局还没结束，玩完再去别处')
          return false
        }
      }
      const reason = hindrance({ realName: this.realName, young: this.youngStatus }, serverNow())
      if (reason) this[`${reason}Show`] = true
      return !reason
    },
  },
})

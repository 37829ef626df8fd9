import { computed, inject, type InjectionKey, provide, proxyRefs } from 'vue'
import * as API from '@/api'
import { granted } from '@/api/granted'
import type { ProcessLine } from '@/rooms/session/session'
import { useMyGame } from '@/store/my_game'
import type { Action, GameActions } from '../../../protocol/actions'
import type { Seat, SeatEntry } from '../../../protocol/records'
import type { RoomRoute } from '../../../protocol/rooms'
import type { RoomBackground } from '../../../protocol/status'

/** All that the shared parts of a room know of it, whichever game is played there and wherever its data is kept. */
export interface RoomView {
  readonly kind: RoomRoute
  /** The table: each seat at the index of its number. */
  readonly seats: readonly Seat[]
  /** The player, seated or watching. */
  readonly self?: SeatEntry
  readonly isHost: boolean
  readonly isWatching: boolean
  /** Who leads from a place of their own, where somebody does. */
  readonly leader?: SeatEntry
  readonly room: {
    readonly number: number
    readonly size: number
    readonly isPrivate: boolean
    readonly spectators: number
    /** Numbers of locked seats, as texts. */
    readonly locked: readonly string[]
    readonly background: number
    readonly backgrounds: readonly RoomBackground[]
  }
  readonly game: {
    readonly id: number
    readonly isRunning: boolean
    /** What happens now, in words, and the seconds that are left for it. */
    readonly tip: string
    readonly countdown: number
    /** What happened and was said, oldest first. */
    readonly record: readonly ProcessLine[]
  }
  readonly phase: number
  /** Does something in the room and shows what came of it. What was refused is said in a toast, as is `failed` when no answer came; the answer tells whether it was done. */
  act(action: Action<GameActions>, failed?: string): Promise<boolean>
  /** Shows at once what an own action changed. */
  refresh(): Promise<void>
}

/** The room that the store holds. Whoever reads a value hears of its changes, and of no others. */
export function storedRoom(kind: RoomRoute): RoomView {
  const store = useMyGame()
  return proxyRefs({
    kind,
    seats: computed(() => store.userList.user),
    self: computed(() => store.gameSelf),
    isHost: computed(() => store.isHost),
    isWatching: computed(() => store.bolSpectator),
    leader: computed(() => store.storyPlayer),
    room: proxyRefs({
      number: computed(() => store.roomId),
      size: computed(() => store.numberLimit),
      isPrivate: computed(() => store.isPrivate),
      spectators: computed(() => store.spectatorNum),
      locked: computed(() => store.lockIndex),
      background: computed(() => store.gameBg),
      backgrounds: computed(() => store.roomBgList),
    }),
    game: proxyRefs({
      id: computed(() => store.gameId),
      isRunning: computed(() => store.isStart),
      tip: computed(() => store.gameTip),
      countdown: computed(() => store.countdown),
      record: computed(() => store.processList),
    }),
    phase: computed(() => store.gameStatus),
    async act(action: Action<GameActions>, failed?: string) {
      const done = await granted(API.my_game.submitAction({ gId: store.gameId, ...action }), undefined, failed)
      if (done) await store.refreshStatus()
      return Boolean(done)
    },
    refresh: () => store.refreshStatus(),
  })
}

const key: InjectionKey<RoomView> = Symbol('room')
export const provideRoom = (room: RoomView) => provide(key, room)

/** The room around this component. */
export function useRoom(): RoomView {
  const room = inject(key)
  if (!room) throw new Error('This component needs a room around it')
  return room
}

import { computed, inject, type InjectionKey, provide, proxyRefs } from 'vue'
import * as API from '@/api'
import { granted } from '@/api/granted'
import type { ProcessLine } from '@/rooms/session/record'
import { useMyGame } from '@/store/my_game'
import type { Action, GameActions } from '../../../protocol/actions'
import type { Seat, SeatEntry } from '../../../protocol/records'
import type { RoomRoute } from '../../../protocol/rooms'
import type { GameOver, RoomBackground, RoomStatus } from '../../../protocol/status'
import type { Daytime, RoomGame, Scene } from '../game'
import { useDaytime, useSecondsUntil } from './roomTime'
import { steady } from './steady'

/** All that the parts of a room know of it, whichever game is played there. */
export interface RoomView<Status extends RoomStatus = RoomStatus> {
  readonly kind: RoomRoute
  /** What the game tells of itself. */
  readonly type: RoomGame<Status>
  /** The newest that the service said; missing until its first answer. */
  readonly status?: Status
  /** What the room shows now: it follows from the status. */
  readonly scene: Scene
  /** Day or night as it lies over the room: it follows the scene once the turn has swept over the town. */
  readonly daytime: Daytime
  /** The seconds that are left for it. */
  readonly seconds: number
  /** The table: each seat at the index of its number. */
  readonly seats: readonly Seat[]
  /** The player, seated or watching. */
  readonly self?: SeatEntry
  readonly isHost: boolean
  readonly isWatching: boolean
  /** The player has the word alone. */
  readonly isMyTurn: boolean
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
    /** What happened and was said, oldest first. */
    readonly record: readonly ProcessLine[]
  }
  readonly phase: number
  /** How the last game ended, until the next one begins. */
  readonly result?: GameOver
  /** Does something in the room and shows what came of it. What was refused is said in a toast, as is `failed` when no answer came; the answer tells whether it was done. */
  act(action: Action<GameActions>, failed?: string): Promise<boolean>
}

/** The room that the store holds. Whoever reads one of its values is drawn anew when that one changes, and not with every status. */
export function storedRoom<Status extends RoomStatus>(type: RoomGame<Status>): RoomView<Status> {
  const store = useMyGame()
  return proxyRefs({
    kind: type.kind,
    type,
    status: computed(() => store.status as Status | undefined),
    scene: steady(() => store.scene),
    daytime: useDaytime(),
    seconds: useSecondsUntil(() => store.scene.until),
    seats: computed(() => store.seats),
    self: computed(() => store.self),
    isHost: computed(() => store.isHost),
    isWatching: computed(() => store.isWatching),
    isMyTurn: computed(() => store.isMyTurn),
    leader: computed(() => store.leader),
    room: proxyRefs({
      number: computed(() => store.roomId),
      size: computed(() => store.size),
      isPrivate: computed(() => store.isPrivate),
      spectators: computed(() => store.spectators),
      locked: computed(() => store.locked),
      background: computed(() => store.background),
      backgrounds: computed(() => store.backgrounds),
    }),
    game: proxyRefs({
      id: computed(() => store.gameId),
      isRunning: computed(() => store.isRunning),
      record: computed(() => store.record),
    }),
    phase: computed(() => store.phase),
    result: computed(() => store.result),
    async act(action: Action<GameActions>, failed?: string) {
      return Boolean(await granted(API.my_game.submitAction({ gId: store.gameId, ...action }), undefined, failed))
    },
  })
}

const key: InjectionKey<RoomView> = Symbol('room')
export const provideRoom = (room: RoomView) => provide(key, room)

/** The room around this component. A game's own parts name the status that they read. */
export function useRoom<Status extends RoomStatus = RoomStatus>(): RoomView<Status> {
  const room = inject(key)
  if (!room) throw new Error('This component needs a room around it')
  return room as RoomView<Status>
}

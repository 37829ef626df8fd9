import { inject, type InjectionKey, provide, type ShallowRef, shallowRef } from 'vue'
import type { SeatEntry } from '../../../protocol/records'
import type { RoomRoute } from '../../../protocol/rooms'

/** What a player can open in a room beside its game. */
export type Extra = 'giftsList' | 'chatInput' | 'danmuInput' | 'lotteryDraw' | 'lotteryDrawInfo'

interface RoomExtras {
  /** How players write to everybody: into the game's record, or as a comment that flies by. */
  talk: 'chatInput' | 'danmuInput'
  /** Those who watch write, too. */
  open?: true
  wheel?: true
  /** How many characters a line may have there, where that is told. */
  longest?: number
  /** The room's name in statistics. */
  name: string
}

/** What each kind of room has of it. Around one table nobody needs any. */
export const roomExtras: Record<RoomRoute, RoomExtras | undefined> = {
  game_krv: { talk: 'danmuInput', open: true, name: 'Korvane' },
  game_krv_lan: { talk: 'danmuInput', open: true, wheel: true, name: 'Korvane' },
  game_krv_text: { talk: 'chatInput', longest: 40, wheel: true, name: 'Korvane(文字局)' },
  game_krv_offline: undefined,
  game_dvn: { talk: 'chatInput', wheel: true, name: 'Drovask(真人说书)' },
  game_dvn_ai: { talk: 'chatInput', wheel: true, name: 'Drovask(AI)' },
  game_leisure: { talk: 'chatInput', open: true, wheel: true, name: '娱乐房' },
  game_liar: { talk: 'danmuInput', open: true, wheel: true, name: 'zado' },
}

export interface Counter {
  /** The one that is open. */
  readonly opened: ShallowRef<Extra | undefined>
  /** Who was chosen for a gift before the panel opened. */
  readonly receiver: ShallowRef<SeatEntry | undefined>
  /** Opens one of them, or closes it. */
  show(extra: Extra, shown?: boolean): void
  give(receiver: SeatEntry): void
}

const key: InjectionKey<Counter> = Symbol('counter')

export function provideCounter(): Counter {
  const opened = shallowRef<Extra>()
  const receiver = shallowRef<SeatEntry>()
  const open = (extra: Extra | undefined, chosen?: SeatEntry) => {
    receiver.value = chosen
    opened.value = extra
  }
  const counter: Counter = {
    opened,
    receiver,
    show: (extra, shown = true) => (shown || opened.value === extra) && open(shown ? extra : undefined),
    give: (chosen) => open('giftsList', chosen),
  }
  provide(key, counter)
  return counter
}

/** Gifts, comments and the wheel of the room around this component. */
export function useCounter(): Counter {
  const counter = inject(key)
  if (!counter) throw new Error('This component needs a room around it')
  return counter
}

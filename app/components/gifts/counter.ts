import { inject, type InjectionKey, provide, type ShallowRef, shallowRef } from 'vue'
import type { SeatEntry } from '../../../protocol/records'

/** What a player can open in a room beside its game. */
export type Extra = 'giftsList' | 'chatInput' | 'danmuInput' | 'lotteryDraw' | 'lotteryDrawInfo'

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

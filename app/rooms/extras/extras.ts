import { inject, type InjectionKey, provide, type ShallowRef, shallowRef } from 'vue'
import type { SeatEntry } from '../../../protocol/records'

/** What a player can open in a room beside its game. */
export type Extra = 'giftsList' | 'chatInput' | 'danmuInput' | 'lotteryDraw' | 'lotteryDrawInfo'

interface Extras {
  /** The one that is open. */
  readonly opened: ShallowRef<Extra | undefined>
  /** Who was chosen for a gift before the panel opened. */
  readonly receiver: ShallowRef<SeatEntry | undefined>
  /** Opens one of them, or closes it. */
  show(extra: Extra, shown?: boolean): void
  give(receiver: SeatEntry): void
}

const key: InjectionKey<Extras> = Symbol('extras')

export function provideExtras(): Extras {
  const opened = shallowRef<Extra>()
  const receiver = shallowRef<SeatEntry>()
  const open = (extra: Extra | undefined, chosen?: SeatEntry) => {
    receiver.value = chosen
    opened.value = extra
  }
  const extras: Extras = {
    opened,
    receiver,
    show: (extra, shown = true) => (shown || opened.value === extra) && open(shown ? extra : undefined),
    give: (chosen) => open('giftsList', chosen),
  }
  provide(key, extras)
  return extras
}

/** Gifts, comments and the wheel of the room around this component. */
export function useExtras(): Extras {
  const extras = inject(key)
  if (!extras) throw new Error('This component needs a room around it')
  return extras
}

import { computed, inject, type InjectionKey, onScopeDispose, provide, type ShallowRef, shallowRef, watch } from 'vue'
import type { Daytime } from '../game'
import type { Dress } from './look'

/** What a great moment of a game does to the room around it, for as long as it lasts. */
export interface Moment {
  /** How the seats look: it has the last word on them. */
  dress?: Dress
  /** The light that falls on them. */
  time?: Daytime
  /** The dock leaves the place of its keys to the moment. */
  takesKeys?: boolean
  /** What the service has already said is not told yet. */
  isSealed?: boolean
}

interface Stage {
  moment: ShallowRef<Moment | undefined>
  /** An announcement passes over the table: a moment waits for it, and then nothing else moves. */
  isAnnouncing: ShallowRef<boolean>
  /** Where the keys of the dock were. */
  keys: ShallowRef<HTMLElement | null>
}
const key: InjectionKey<Stage> = Symbol('stage')
const newStage = (): Stage => ({ moment: shallowRef(), isAnnouncing: shallowRef(false), keys: shallowRef(null) })
export const provideStage = () => provide(key, newStage())
/** Seats and records outside a room have a quiet stage of their own. */
export const useStage = () => inject(key, newStage, true)

/** Lays a moment over the room while `get` answers one. */
export function useMoment(get: () => Moment | undefined) {
  const { moment } = useStage()
  const own = computed(get)
  const lay = (now?: Moment, before?: Moment) => {
    if (now || moment.value === before) moment.value = now
  }
  watch(own, lay, { immediate: true })
  onScopeDispose(() => lay(undefined, own.value))
}

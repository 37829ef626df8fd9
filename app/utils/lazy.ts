import { type Component, defineAsyncComponent } from 'vue'
import { useTimer } from '@/composables/useTimer'
import { whenReached } from '@/connection'
import { pause } from './time'

/** The next moment at which another try makes sense. */
const nextChance = (tried: number) => pause(500 * tried ** 2).then(whenReached)

/** A part of a page that is fetched when it is first shown. Without a network it comes as soon as there is one. */
export const lazy = (loader: () => Promise<{ default: Component }>) =>
  defineAsyncComponent({ loader, onError: (_error, retry, _fail, tried) => void nextChance(tried).then(retry) })

/** Fetches what the first sight of a page can do without a little later, so that a tap finds it here even when the network has gone. */
export function fetchSoon(parts: Record<string, () => Promise<unknown>>, pause = 1500) {
  useTimer().start(() => Object.values(parts).forEach((part) => part().catch(() => {})), pause)
}

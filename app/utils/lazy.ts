import { type Component, defineAsyncComponent } from 'vue'
import { useTimer } from '@/composables/useTimer'
import { device } from '@/platform/device'

/** The next moment at which another try makes sense. */
const nextChance = (tried: number) =>
  new Promise<void>((next) => {
    if (device.online()) return void setTimeout(next, 2000 * tried)
    const stopListening = device.onNetwork((online) => {
      if (!online) return
      stopListening()
      next()
    })
  })

/** A part of a page that is fetched when it is first shown. Without a network it comes as soon as there is one. */
export const lazy = (loader: () => Promise<{ default: Component }>) =>
  defineAsyncComponent({ loader, onError: (_error, retry, _fail, tried) => void nextChance(tried).then(retry) })

/** Fetches what the first sight of a page can do without a little later, so that a tap finds it here even when the network has gone. */
export function fetchSoon(parts: Record<string, () => Promise<unknown>>, pause = 1500) {
  useTimer().start(() => Object.values(parts).forEach((part) => part().catch(() => {})), pause)
}

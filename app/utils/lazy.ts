import { type Component, defineAsyncComponent } from 'vue'
import { toast } from '@/components/kit/toast'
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

/**
 * A part of a page that is fetched when it is first shown. Without a network it comes as soon as there is one;
 * somebody who `waits` for it is told so.
 */
export const lazy = (loader: () => Promise<{ default: Component }>, { waits = false } = {}) =>
  defineAsyncComponent({
    loader,
    onError(_error, retry, _fail, tried) {
      if (waits && tried === 1) toast('当前无网络，连上后自动打开')
      void nextChance(tried).then(retry)
    },
  })

import { inject, onScopeDispose, type Ref, watch } from 'vue'
import { pageKey } from '@/page'

interface Layer {
  element: HTMLElement
  close: () => void
}
const layers: Layer[] = []
let sealed: HTMLElement[] = []

/** Only the top layer can be reached; what lies beneath it in its page waits. */
function seal() {
  for (const element of sealed) element.inert = false
  const top = layers.at(-1)?.element
  const host = top?.parentElement
  sealed = [top, host]
    .flatMap((one) => [...(one?.parentElement?.children ?? [])])
    .filter((one): one is HTMLElement => one instanceof HTMLElement && one !== top && one !== host && !one.inert && one.role !== 'status')
  for (const element of sealed) element.inert = true
}

/** Closes the sheet or dialog on top, if there is one. */
export function closeTopLayer() {
  layers.at(-1)?.close()
  return layers.length > 0
}

addEventListener('keydown', (event) => {
  if (event.key === 'Escape' && closeTopLayer()) event.preventDefault()
})

/**
 * Makes an element the top layer for as long as it stands and its page shows: it takes the focus and gives it back,
 * and Escape and the phone's back key ask it to close.
 */
export function useLayer(element: Ref<HTMLElement | null>, close: () => void) {
  const page = inject(pageKey, undefined)

  function enter(shown: HTMLElement) {
    const layer = { element: shown, close }
    const before = document.activeElement
    layers.push(layer)
    seal()
    const first = shown.querySelector<HTMLElement>('[autofocus]') ?? shown
    first.focus({ preventScroll: true })
    return () => {
      layers.splice(layers.indexOf(layer), 1)
      seal()
      if (before instanceof HTMLElement) before.focus({ preventScroll: true })
    }
  }

  let leave: (() => void) | undefined
  const change = (shown?: HTMLElement | null | false) => {
    leave?.()
    leave = shown ? enter(shown) : undefined
  }
  watch(() => (page?.onTop.value ?? true) && element.value, change, { flush: 'post', immediate: true })
  onScopeDispose(() => change())
}

import { inject, onScopeDispose, type Ref, shallowRef, watch } from 'vue'
import { pageKey } from '@/page'
import { drawn } from '@/utils/time'

interface Layer {
  /** Without one, only the back key meets it. */
  element?: HTMLElement
  close: () => void
  /** Selectors of what can be reached beside it. */
  beside?: readonly string[]
}
const layers: Layer[] = []
/** How many sheets and dialogs the player has before them. */
export const layersOpen = shallowRef(0)
let sealed: HTMLElement[] = []

const siblings = (element?: Element | null) => [...(element?.parentElement?.children ?? [])].filter((other) => other !== element)

/** None lies over the layer that opened last. */
const pile = () => layers.forEach(({ element }, at) => element?.style.setProperty('--layer', String(at)))

/** Only the layer that opened last can be reached; the page beneath it waits. Notices stay audible. */
function seal() {
  for (const element of sealed) element.inert = false
  const { element: top, beside = [] } = layers.at(-1) ?? {}
  sealed = [...siblings(top), ...siblings(top?.parentElement)].filter(
    (element): element is HTMLElement =>
      element instanceof HTMLElement && !element.inert && !element.matches(['[role=status]', ...beside].join()),
  )
  for (const element of sealed) element.inert = true
}

/** Asks the sheet or dialog on top to close. Answers whether there was one. */
export function closeTopLayer() {
  const top = layers.at(-1)
  top?.close()
  return !!top
}

addEventListener('keydown', (event) => {
  if (event.key === 'Escape' && closeTopLayer()) event.preventDefault()
})

/** From now on the player is in the top layer, by finger, key and ear. */
function settleIn(element: HTMLElement) {
  seal()
  if (!element.contains(document.activeElement)) element.focus({ preventScroll: true })
}

function enter(layer: Layer & { element: HTMLElement }, page?: HTMLElement | null) {
  const before = document.activeElement
  layers.push(layer)
  layersOpen.value++
  pile()
  const field = layer.element.querySelector<HTMLElement>('[autofocus]')
  const panel = layer.element.querySelector<HTMLElement>('[role=dialog]') ?? layer.element
  // A phone brings up its keys only for a field that takes the focus along with the tap.
  if (field) settleIn(field)
  // Otherwise the layer is drawn first, for this has the phone go through the whole page.
  else void drawn().then(() => layers.at(-1) === layer && settleIn(panel))

  // On the first page there is nothing to go back to: the phone's back key would leave the app.
  const backKey = 'CloseWatcher' in window ? new CloseWatcher() : undefined
  backKey?.addEventListener('close', layer.close)

  return (isCovered?: boolean) => {
    backKey?.destroy()
    layers.splice(layers.indexOf(layer), 1)
    layersOpen.value--
    pile()
    seal()
    // Nothing on a page that another one covers can take the focus, and to try has the phone lay out both at once.
    if (isCovered) return
    if (before instanceof HTMLElement) before.focus({ preventScroll: true })
    // What it was opened from is gone: the page goes on from its top.
    if (document.activeElement === document.body || layer.element.contains(document.activeElement)) page?.focus({ preventScroll: true })
  }
}

/**
 * Makes an element the top layer for as long as it stands and its page shows: it takes the focus and gives it back,
 * and Escape and the phone's back key ask it to close.
 */
export function useLayer(element: Ref<HTMLElement | null>, close: () => void, beside?: readonly string[]) {
  const page = inject(pageKey, undefined)
  let leave: ReturnType<typeof enter> | undefined
  const change = (shown?: HTMLElement | null | false) => {
    leave?.(page && !page.onTop.value)
    leave = shown ? enter({ element: shown, close, beside }, page?.layers.value?.previousElementSibling as HTMLElement | null) : undefined
  }
  watch(() => (page?.onTop.value ?? true) && element.value, change, { flush: 'post', immediate: true })
  onScopeDispose(change)
}

/** While it `holds`, the back key asks `close` instead of leaving the page. Sheets on the page still close first. */
export function useBackKey(holds: () => boolean, close: () => void) {
  const hold = { close }
  const release = () => layers.includes(hold) && layers.splice(layers.indexOf(hold), 1)
  // The newest one comes first, but below every sheet.
  const take = () => layers.splice(layers.filter(({ element }) => !element).length, 0, hold)
  watch(holds, (now) => (now ? take() : release()), { immediate: true })
  onScopeDispose(release)
}

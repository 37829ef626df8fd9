import { computed, inject, onScopeDispose, type InjectionKey, type Ref, shallowRef, watch } from 'vue'
import { device } from './platform/device'
import type { Route } from './routes'

/** What a page may know of its own place among the open pages. */
export interface Page {
  onTop: Ref<boolean>
  /** Where sheets and dialogs of this page are drawn: above everything on it. */
  layers: Ref<HTMLElement | null>
  route: Route
}
export const pageKey: InjectionKey<Page> = Symbol('page')

const inFront = shallowRef(document.visibilityState === 'visible')
device.onVisible((visible) => (inFront.value = visible))

/** The page that the component stands on. */
export function usePage(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('This component needs a page around it')
  return page
}

/** Runs each time the page comes into view: opened, uncovered, or the app brought to the front. Where it `isBuilt` in turns, it waits for that. */
export function onShow(run: () => void, isBuilt = () => true) {
  const { onTop } = usePage()
  watch(
    computed(() => onTop.value && inFront.value && isBuilt()),
    (shown) => shown && run(),
    { immediate: true },
  )
}

/** Runs each time the page goes out of view, and when it closes. */
export function onHide(run: () => void) {
  const { onTop } = usePage()
  const shown = computed(() => onTop.value && inFront.value)
  watch(shown, (now) => now || run())
  onScopeDispose(() => shown.value && run())
}

import { computed, shallowRef, watch } from 'vue'
import { layersOpen } from '@/composables/useLayer'
import { useTimer } from '@/composables/useTimer'
import { usePage } from '@/page'
import { type ModalName, useModalManager } from '@/store/modal_manager'
import { pinned, popups } from './popups'

/** What is raised together is heard in order. */
const GATHERING = 240
/** Each popup leaves, and the page is seen for a moment, before the next one comes. */
const BREATH = 640

/** The popup that a page shows now: one at a time, the most important first. `only` names those that the page has room for. */
export function usePopups(only?: readonly ModalName[]) {
  const modals = useModalManager()
  const { onTop } = usePage()
  const shown = shallowRef<{ name: ModalName; key: number; open: boolean }>()

  /**
   * Nothing new comes up below another page, where it would be over before anybody saw it, nor while the player is busy
   * with a sheet. What is open gives way to something more important, unless it has something on top or is pinned.
   */
  const current = computed(() => {
    const waiting = modals.waiting.filter((name) => name in popups && (!only || only.includes(name)))
    const here = shown.value?.open ? shown.value.name : undefined
    const free = onTop.value && layersOpen.value <= (here ? 1 : 0)
    if (here && waiting.includes(here) && (pinned.has(here) || !free)) return here
    return free ? waiting[0] : undefined
  })

  let count = 0
  const changing = useTimer()
  function change() {
    const before = shown.value
    if (before?.open && before.name === current.value) return
    if (before?.open) shown.value = { ...before, open: false }
    const next = () => (shown.value = current.value && { name: current.value, key: ++count, open: true })
    changing.start(next, before ? BREATH : GATHERING)
  }
  watch(current, change, { immediate: true })

  /** Whoever looks at a popup reads nothing else beside it, nor between it and the next. */
  const calm = computed(() => onTop.value && !current.value && !shown.value)
  return { shown, calm }
}

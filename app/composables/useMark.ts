import { onMounted, onScopeDispose, watch } from 'vue'
import { usePage } from '@/page'

/**
 * Marks the page with `data-<name>` for as long as this is so, and the rest of the page makes way by its styles. Styles that look
 * for it themselves (`main:has(…)`) cost slow phones the style of the whole page at each small change.
 */
export function useMark(name: string, isSo: () => unknown) {
  const { layers } = usePage()
  const mark = (on = Boolean(isSo())) => layers.value?.parentElement?.toggleAttribute(`data-${name}`, on)
  onMounted(mark)
  watch(isSo, () => mark(), { flush: 'post' })
  onScopeDispose(() => mark(false))
}

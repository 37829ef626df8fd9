import { nextTick, type Ref, watch } from 'vue'

/** Gives a text area the height of its text. */
export function useFit(area: () => HTMLTextAreaElement | null, text: Ref<string>) {
  watch(
    [area, text],
    async () => {
      await nextTick()
      const shown = area()
      if (!shown) return
      const { style } = shown
      style.height = 'auto'
      style.height = `${shown.scrollHeight}px`
    },
    { immediate: true },
  )
}

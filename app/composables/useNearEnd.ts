import { type Ref, watch } from 'vue'

/** Asks for more whenever the end of a list comes near. It looks anew after each page: a short one may leave the end in view. */
export function useNearEnd(
  end: Ref<HTMLElement | null>,
  scroller: () => HTMLElement | null | undefined,
  pages: Ref<unknown>,
  more: () => unknown,
) {
  watch(
    [end, pages],
    (_now, _before, onCleanup) => {
      if (!end.value) return
      const near = new IntersectionObserver(([seen]) => seen?.isIntersecting && more(), { root: scroller(), rootMargin: '800px' })
      near.observe(end.value)
      onCleanup(() => near.disconnect())
    },
    { flush: 'post' },
  )
}

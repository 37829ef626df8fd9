import { computed, inject, type InjectionKey, provide, type Ref, shallowReactive, watch } from 'vue'
import { useLayer } from '@/composables/useLayer'

/** A panel that lies open in a room, above the mask that waits for a tap to close it. */
export interface Overlay {
  close(): void
  /** The room behind stays as bright as it is. */
  transparent?: boolean
  /** The player picks seats for it, so the mask lies beneath them. */
  select_person?: boolean
}

/** The panels that are open now. */
export type Overlays = Set<Overlay>

const isPicking = (open: Overlays) => [...open].some(({ select_person }) => select_person)

/** How the mask lies while they are open. */
export const maskOf = (open: Overlays) => ({
  zIndex: isPicking(open) ? 7 : 49,
  background: [...open].some(({ transparent }) => transparent) ? 'transparent' : 'var(--scrim)',
})

const key: InjectionKey<Overlays> = Symbol('overlays')

export function provideOverlays() {
  const open: Overlays = shallowReactive(new Set())
  provide(key, open)
  return {
    isPicking: computed(() => isPicking(open)),
    isMasked: computed(() => open.size > 0),
    mask: computed(() => maskOf(open)),
    closeAll: () => [...open].forEach((overlay) => overlay.close()),
  }
}

/** Whether the player picks seats now. */
export function usePicking() {
  const open = inject(key)
  return computed(() => Boolean(open && isPicking(open)))
}

/** Puts the mask behind a panel for as long as it is open. Beside the panel only the mask can be reached, and the seats while they are to pick. */
export function useMask(isOpen: Ref<boolean>, overlay: Overlay, panel: Ref<HTMLElement | null>) {
  useLayer(panel, overlay.close, overlay.select_person ? ['.mask', '.stage'] : ['.mask'])
  const open = inject(key)
  watch(
    isOpen,
    (now, _before, onCleanup) => {
      if (!now) return
      open?.add(overlay)
      onCleanup(() => open?.delete(overlay))
    },
    { immediate: true },
  )
}

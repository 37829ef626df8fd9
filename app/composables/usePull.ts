/*
 * Turns touch events on an element into a downward pull: a touch sets the start, moves report the
 * distance, and lifting or cancelling reports the end with a speed. One finger at a time counts,
 * and the listeners move along when the element changes.
 */
import { onScopeDispose, type Ref, watch } from 'vue'

const scrolled = (from: EventTarget | null, within: HTMLElement) => {
  // The element itself is still checked, its parent is not.
  for (let at = from as HTMLElement | null; at && at !== within.parentElement; at = at.parentElement) if (at.scrollTop > 0) return true
  return false
}

/** Follows a finger that pulls down on something that stands at its top. Distances are in px. */
export function usePull(
  element: Ref<HTMLElement | null>,
  follow: { move: (distance: number) => void; end: (distance: number, speed: number) => void },
) {
  let start: { x: number; y: number; at: number } | undefined
  let distance = 0

  const down = (event: TouchEvent) => {
    const touch = event.touches[0]!
    distance = 0
    start =
      event.touches.length === 1 && !scrolled(event.target, element.value!)
        ? { x: touch.clientX, y: touch.clientY, at: event.timeStamp }
        : undefined
  }
  const move = (event: TouchEvent) => {
    if (!start) return
    const touch = event.touches[0]!
    const [across, along] = [Math.abs(touch.clientX - start.x), touch.clientY - start.y]
    // Only the first move decides: 6 px across and 4 down gives up the pull, 3 across and 8 down
    // begins it.
    if (!distance && (along < 0 || across > along)) return void (start = undefined)
    if (event.cancelable) event.preventDefault()
    // Never 0, so a finger that goes back up keeps its pull and `end` still follows.
    distance = Math.max(0.1, along)
    follow.move(distance)
  }
  const up = (event: TouchEvent) => {
    // Speed is in px per ms: 120 px in 200 ms gives 0.6.
    if (start && distance) follow.end(distance, distance / (event.timeStamp - start.at))
    start = undefined
  }

  const listen = (to?: HTMLElement | null, from?: HTMLElement | null) => {
    from?.removeEventListener('touchstart', down)
    from?.removeEventListener('touchmove', move)
    from?.removeEventListener('touchend', up)
    from?.removeEventListener('touchcancel', up)
    to?.addEventListener('touchstart', down, { passive: true })
    // A passive listener could not hold back the browser's own scrolling.
    to?.addEventListener('touchmove', move, { passive: false })
    to?.addEventListener('touchend', up)
    to?.addEventListener('touchcancel', up)
  }
  watch(element, listen, { immediate: true, flush: 'post' })
  onScopeDispose(() => listen(undefined, element.value))
}

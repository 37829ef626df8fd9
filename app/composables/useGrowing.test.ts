/*
 * Drives the growing list with a stubbed observer, whose callbacks the test calls by hand to say
 * that the end is in sight.
 */
import { expect, it, vi } from 'vitest'
import { effectScope, nextTick, shallowRef } from 'vue'
import { useGrowing } from './useGrowing'

/** Whoever looks for the end of the list, the latest last. */
const looking: ((seen: object[]) => void)[] = []
class Observer {
  constructor(see: (seen: object[]) => void) {
    looking.push(see)
  }
  observe() {}
  disconnect() {}
}

it('shows more of a long list whenever its end is near, and all of a list that grows', async () => {
  vi.stubGlobal('IntersectionObserver', Observer)
  const all = shallowRef(Array.from({ length: 50 }, (_, at) => at))
  const end = shallowRef<HTMLElement | null>(null)
  const scope = effectScope()
  const shown = scope.run(() => useGrowing(() => all.value, end))!
  end.value = {} as HTMLElement
  const counts: number[] = []
  for (let looks = 0; looks < 4; looks++) {
    counts.push(shown.value.length)
    // Lets Vue's pending watchers run before the newest callback is taken.
    await nextTick()
    looking.at(-1)!([{ isIntersecting: true }])
  }
  // Noted before each look: the limit goes 20, 40, 60 and then rests, since 60 is past the 50
  // rows.
  expect(counts).toEqual([20, 40, 50, 50])
  all.value = [...all.value, 50]
  expect(shown.value.length).toBe(51)
  scope.stop()
  vi.unstubAllGlobals()
})

// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { nextTick, shallowRef } from 'vue'
import { expect, it, vi } from 'vitest'
import { listening } from '@/connection'
import { pageKey } from '@/page'
import { useQuietLook } from './useQuietLook'

it('speaks only at a look that has nothing else to say, and once the phone has heard what waited', async () => {
  vi.useFakeTimers()
  const [onTop, calm, run] = [shallowRef(true), shallowRef(true), vi.fn()]
  // Lets time go by and answers how often run has been called so far.
  const pass = async (time: number) => (await nextTick(), await vi.advanceTimersByTimeAsync(time), run.mock.calls.length)
  // Leaves the page or comes back to it; no time passes.
  const look = async (here: boolean) => ((onTop.value = calm.value = here), pass(0))
  const page = { onTop, layers: shallowRef(null), route: {} }
  const home = mount({ setup: () => (useQuietLook(calm, run), () => '') }, { global: { provide: { [pageKey as symbol]: page } } })

  // Not listening yet, so the wait is 8000 ms and 3000 are too few. Listening then starts a new
  // wait of 1500 ms.
  expect(await pass(3000)).toBe(0)
  listening.value = true
  expect(await pass(1000)).toBe(0)
  // Something has come up, and has gone again.
  calm.value = false
  await pass(100)
  calm.value = true
  // Calm again is not enough: once broken, quiet returns only with a new look.
  expect(await pass(20_000)).toBe(0)
  await look(false)
  await look(true)
  expect(await pass(20_000)).toBe(1)
  home.unmount()
  vi.useRealTimers()
})

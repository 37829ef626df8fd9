// @vitest-environment happy-dom
import { mount, type VueWrapper } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { nextTick, shallowRef } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { layersOpen } from '@/composables/useLayer'
import { pageKey } from '@/page'
import { useModalManager } from '@/store/modal_manager'
import { usePopups } from './usePopups'

/**
 * Shared by all tests and by the mounted page, so it is set back to true before each one.
 */
const onTop = shallowRef(true)
/** Everything that the player has had before them, one after the other. */
let seen: string[]
let host: VueWrapper

/** A popup counts as an open layer until the moment after it was told to go. */
const Host = {
  setup() {
    const { shown, calm } = usePopups()
    return () => {
      // "breath" covers both gaps: something is due but not up yet, or the last popup has closed
      // and its pause still runs.
      const now = shown.value?.open ? shown.value.name : calm.value ? 'calm' : 'breath'
      // Repeated renders of the same state are skipped, so the list holds changes only.
      if (seen.at(-1) !== now) seen.push(now)
      void nextTick(() => (layersOpen.value = shown.value?.open ? 1 : 0))
      return now
    }
  },
}
/**
 * The default second outlasts both the 240 ms of gathering and the 640 ms of breath, so one pass
 * brings the next popup up.
 */
const pass = async (time = 1000) => {
  await vi.advanceTimersByTimeAsync(time)
  await nextTick()
}

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  onTop.value = true
  seen = []
  host = mount(Host, { global: { provide: { [pageKey as symbol]: { onTop, layers: shallowRef(null), route: {} } } } })
})
afterEach(() => {
  host.unmount()
  // This count lives outside the host; a leftover 1 would keep the next test's page from being
  // free.
  layersOpen.value = 0
  vi.useRealTimers()
})

it('shows what was raised together one after the other, with nothing else in between', async () => {
  const modals = useModalManager()
  modals.showModal({ modalName: 'groupoid', data: [] })
  modals.showModal({ modalName: 'importantNotice', data: { title: '', content: '' } })
  modals.showModal({ modalName: 'inviteFamilyNotice' })
  await pass()
  for (const name of ['inviteFamilyNotice', 'importantNotice', 'groupoid'] as const) {
    modals.closeModal(name)
    await pass()
  }
  // They were raised in the opposite order, so importance decides. The first breath is the
  // gathering; the last is the pause after groupoid, before the page is calm again.
  expect(seen).toEqual(['calm', 'breath', 'inviteFamilyNotice', 'breath', 'importantNotice', 'breath', 'groupoid', 'breath', 'calm'])
})

it('waits below another page, and gives way to something more important', async () => {
  const modals = useModalManager()
  onTop.value = false
  modals.showModal({ modalName: 'groupoid', data: [] })
  await pass()
  expect(seen).not.toContain('groupoid')
  onTop.value = true
  await pass()
  modals.showModal({ modalName: 'importantNotice', data: { title: '', content: '' } })
  await pass()
  expect(seen.at(-1)).toBe('importantNotice')
  modals.closeModal('importantNotice')
  await pass()
  // It was never closed, only pushed aside, so it is still waiting and returns.
  expect(seen.at(-1)).toBe('groupoid')
})

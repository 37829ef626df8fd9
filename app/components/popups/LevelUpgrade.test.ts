// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { shallowRef } from 'vue'
import { expect, it } from 'vitest'
import { pageKey } from '@/page'
import { useModalManager } from '@/store/modal_manager'
import LevelUpgrade from './LevelUpgrade.vue'

it('makes room at once when it has nothing that it can show', () => {
  setActivePinia(createPinia())
  const modals = useModalManager()
  // Type 9 has no entry in ladders, so nextNotice filters it out; the cast only satisfies the type
  // checker.
  const unknown = 9 as 1
  modals.SET_CONTAINER_LEVE_UPGRADE_NOTICE({ id: 5, type: unknown, config: { title: '', laset_end_exp: 0, add_exp: 0, bonus: [] } })
  modals.showModal({ modalName: 'groupoid', data: [] })
  const popup = mount(LevelUpgrade, {
    props: { open: true },
    global: { provide: { [pageKey as symbol]: { onTop: true, layers: shallowRef(null), route: {} } } },
  })
  // Nothing is tapped and no tick is awaited, so the popup has to give way while it is being
  // mounted.
  expect(modals.currentModal.name).toBe('groupoid')
  popup.unmount()
})

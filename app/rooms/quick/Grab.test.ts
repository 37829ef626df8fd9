// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { h } from 'vue'
import { shownToast } from '@/components/kit/toast'
import { provideRoom, type RoomView } from '../frame/useRoom'
import RoleSale from '../parts/RoleSale.vue'
import Grab from './Grab.vue'

it('whoever has taken a role hears that they may not take another, but not for a second tap on their own', async () => {
  setActivePinia(createPinia())
  // The player already holds role 21.
  const room = { scene: {}, status: { game: { selectRoleConf: { ownRole: 21, roleList: [] } } } } as unknown as RoomView
  const sale = mount(
    {
      // The room is provided by a parent so that Grab can inject it. RoleSale is a stub, and the
      // test emits its `grab` event by hand.
      setup() {
        provideRoom(room)
        return () => h(Grab)
      },
    },
    { global: { stubs: { RoleSale: true } } },
  ).getComponent(RoleSale)
  // The silent case has to come first: the toast is shared state, and one left by role 14 would
  // still be there.
  sale.vm.$emit('grab', 21)
  expect(shownToast.value).toBeUndefined()
  sale.vm.$emit('grab', 14)
  expect(shownToast.value?.text).toBe('不可抢多个角色')
})

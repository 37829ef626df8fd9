// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import * as cache from '@/resources/cache'
import GameAvatBase from './GameAvatBase.vue'
import SvgaLayer from '@/components/art/SvgaLayer.vue'

it('a moving frame leaves the seat with its owner', async () => {
  setActivePinia(createPinia())
  vi.spyOn(cache, 'checkFileExists').mockResolvedValue(true)
  const seat = mount(GameAvatBase, { props: { portrait: '/a.jpg', svga_frame: '/moon.svga' }, global: { stubs: { SvgaLayer: true } } })
  const hasFrame = async () => {
    // Lets pending promises settle, the mocked file check among them, before looking for the
    // layer.
    await flushPromises()
    return seat.findComponent(SvgaLayer).exists()
  }
  expect(await hasFrame()).toBe(true)
  // The component stays mounted while its props change, as when somebody else takes the seat. A
  // frame kept from the first owner would still be found here.
  await seat.setProps({ portrait: '/b.jpg', svga_frame: undefined })
  expect(await hasFrame()).toBe(false)
})

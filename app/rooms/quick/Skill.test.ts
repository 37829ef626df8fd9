// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { nextTick, ref } from 'vue'
import type { Role } from '../../../protocol/endpoints/myCommon'
import { useBoard } from '@/store/board'
import Skill from './Skill.vue'

it('tells what the card has seen, and whose card it is once the roles are known', async () => {
  // The test and the mounted card must share one active Pinia, so that the roles set below reach
  // the card.
  setActivePinia(createPinia())
  const work = { isChoosing: ref(false), skill: ref({ role: 14, told: '1名邪恶玩家', seats: [] }) }
  const card = mount(Skill, {
    props: { open: true, work: work as never },
    global: { stubs: { RoomPanel: { template: '<div><slot /></div>' } } },
  })
  expect(card.get('h2').text()).toBe('你得知')
  useBoard().set_board_role_list([{ id: 14, name: '共情者', group: 1 } as Role])
  // Vue redraws in a later microtask, not when the store changes. Without this wait the heading
  // would still read "你得知", with no role name before it.
  await nextTick()
  expect(card.get('h2').text()).toBe('共情者，你得知')
})

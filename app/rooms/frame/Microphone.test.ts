// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { pageKey } from '@/page'
import { permissions } from '@/platform/permissions'
import { quick } from '@/rooms/quick/quick'
import { useAgora } from '@/store/agora'
import { useMyGame } from '@/store/my_game'
import { phase } from '../../../protocol/games/quick'
import { sampleSeat, sampleStatus } from '../../../tests/unit/sample'
import { createFake } from '../../../tests/unit/voice'
import MicButton from './MicButton.vue'
import Microphone from './Microphone.vue'

it('says how to lend the microphone, until there is a vote', async () => {
  setActivePinia(createPinia())
  useAgora().setRtc(createFake().engine)
  vi.spyOn(permissions, 'microphone').mockResolvedValue('denied')
  useMyGame().$patch({ gameName: quick.kind, played: quick })
  useMyGame().applyStatus(sampleStatus({ game: { status: phase.discussion } }))
  // The layers of the page are the document body, which is why the text is looked for there and
  // not in the wrapper.
  const page = { onTop: shallowRef(true), layers: shallowRef(document.body), route: {} }
  const wrapper = mount(Microphone, { global: { stubs: { transition: true }, provide: { [pageKey as symbol]: page } } })
  // `toggle` is not part of the type of `vm`, hence the cast. With the permission denied, the tap
  // brings up the help instead of an open microphone.
  await (wrapper.vm as unknown as { toggle(): Promise<void> }).toggle()
  await flushPromises()
  expect(document.body.textContent).toContain('麦克风权限')
  // Only the phase changes between the two checks, so the help has to go away without another tap.
  useMyGame().applyStatus(sampleStatus({ game: { status: phase.voting } }))
  await flushPromises()
  expect(document.body.textContent).not.toContain('麦克风权限')
})

it('lets whoever has the word and no microphone pass it on', async () => {
  setActivePinia(createPinia())
  useAgora().setRtc(createFake().engine)
  vi.spyOn(permissions, 'microphone').mockResolvedValue('denied')
  const endTurn = vi.fn().mockResolvedValue(true)
  const page = { onTop: shallowRef(true), layers: shallowRef(document.body), route: {} }
  const wrapper = mount(Microphone, { props: { endTurn }, global: { provide: { [pageKey as symbol]: page } } })
  // The key and the microphone are mounted separately, and this handler links them: a tap on the
  // key calls `toggle` on the other component.
  const key = mount(MicButton, { props: { onToggle: () => (wrapper.vm as unknown as { toggle(): void }).toggle() } })
  useMyGame().$patch({ gameName: quick.kind, played: quick })
  // The player sits on seat 3 and the floor is 3 as well, so it is their turn to speak.
  useMyGame().applyStatus(sampleStatus({ game: { status: phase.speeches }, user: sampleSeat(3, {}, { isSelf: 1 }), floor: 3 }))
  await flushPromises()
  // The first tap finds out that there is none.
  for (const words of ['点击发言', '结束发言']) {
    // The label is read before each tap. The first tap meets the denied permission, after which
    // the key offers to end the turn, and the second tap does so.
    expect(key.text()).toBe(words)
    await key.trigger('click')
    await flushPromises()
  }
  // Two taps have been made, so a first tap that already ended the turn would fail here with two
  // calls.
  expect(endTurn).toHaveBeenCalledOnce()
})

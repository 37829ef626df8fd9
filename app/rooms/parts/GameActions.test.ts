// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import '@/start/taps'
import GameActions from './GameActions.vue'

// The new key in front shifts the others, so the click lands on 身份 although the finger went down
// on 刺杀; the attack must run.
it('a tap is for the key that the finger went down on, wherever that has moved since; keyboards press what they stand on', async () => {
  vi.useFakeTimers()
  const [card, attack] = [vi.fn(), vi.fn()]
  const actions = [
    { text: '身份', run: card },
    { text: '刺杀', run: attack },
  ]
  const dock = mount(GameActions, { props: { actions }, attachTo: document.body })
  const key = (text: string) => dock.findAll('button').find((button) => button.text() === text)!

  await key('刺杀').trigger('pointerdown', { pointerType: 'touch' })
  await dock.setProps({ actions: [{ text: '结束发言', run: () => {} }, ...actions] })
  // A detail of 1 marks a click made by a pointer.
  await key('身份').trigger('click', { detail: 1 })
  expect([card, attack].map((run) => run.mock.calls.length)).toEqual([0, 1])

  vi.advanceTimersByTime(1000)
  // A detail of 0 is a click without a pointer, as from a keyboard, so the focused key itself
  // runs.
  await key('身份').trigger('click', { detail: 0 })
  expect([card, attack].map((run) => run.mock.calls.length)).toEqual([1, 1])
})

// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { nextTick, shallowRef } from 'vue'
import { expect, it } from 'vitest'
import { pageKey } from '@/page'
import Ballot from './Ballot.vue'

it.each([
  ['button', true],
  ['input', false],
])('keys that stand on a %s go to the vote (%s), and are back there after it', async (tag, goes) => {
  const place = document.body.appendChild(document.createElement(tag))
  place.focus()
  const page = { onTop: shallowRef(true), layers: shallowRef(document.body), route: {} as never }
  const shown = mount(Ballot, {
    attachTo: document.body,
    props: { open: false, title: '是否同意以下组队', faces: [], choices: [{ text: '同意', run: () => {} }] },
    global: { provide: { [pageKey as symbol]: page } },
  })
  await shown.setProps({ open: true })
  await nextTick()
  expect(document.activeElement?.getAttribute('aria-label') === '投票').toBe(goes)
  await shown.setProps({ open: false })
  await nextTick()
  expect(document.activeElement).toBe(place)
  shown.unmount()
})

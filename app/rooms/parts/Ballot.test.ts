// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { h, nextTick, shallowRef, watch } from 'vue'
import { expect, it } from 'vitest'
import { shownToast } from '@/components/kit/toast'
import { layersOpen } from '@/composables/useLayer'
import { pageKey } from '@/page'
import Ballot from './Ballot.vue'

/**
 * Fresh refs for each mount, so no test inherits the layers of another.
 */
const page = () => ({ onTop: shallowRef(true), layers: shallowRef(document.body), route: {} as never })
const vote = { title: '是否同意以下组队', faces: [], choices: [{ text: '同意', run: () => {} }] }

// Focus on a button may move to the vote, but focus in an input stays, so typing goes on
// undisturbed.
it.each([
  ['button', true],
  ['input', false],
])('keys that stand on a %s go to the vote (%s), and are back there after it', async (tag, goes) => {
  const place = document.body.appendChild(document.createElement(tag))
  place.focus()
  const shown = mount(Ballot, {
    attachTo: document.body,
    props: { open: false, ...vote },
    global: { provide: { [pageKey as symbol]: page() } },
  })
  // Mounted closed and opened afterwards, so that the opening is a change that happens while place
  // has the focus.
  await shown.setProps({ open: true })
  await nextTick()
  expect(document.activeElement?.getAttribute('aria-label') === '投票').toBe(goes)
  await shown.setProps({ open: false })
  await nextTick()
  expect(document.activeElement).toBe(place)
  shown.unmount()
})

it.each([
  ['stays before them', 1, '请进行投票'],
  ['closes as the vote opens', 0, undefined],
])('a sheet that %s', async (_how, left, says) => {
  // One layer is already open when the vote begins. If it is still there afterwards, a toast asks
  // for the vote; if it has closed by then, nothing is said.
  const open = shallowRef(false)
  layersOpen.value = 1
  // Runs after rendering, so the count drops only once the vote has opened.
  watch(open, () => (layersOpen.value = left), { flush: 'post' })
  const shown = mount(() => h(Ballot, { open: open.value, ...vote }), { global: { provide: { [pageKey as symbol]: page() } } })
  open.value = true
  await nextTick()
  await nextTick()
  expect(shownToast.value?.text).toBe(says)
  shown.unmount()
  // Count and toast are shared by the whole module and would reach the next row.
  layersOpen.value = 0
  shownToast.value = undefined
})

// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { nextTick, shallowRef } from 'vue'
import { expect, it } from 'vitest'
import { pageKey } from '@/page'
import type { Role } from '../../../protocol/endpoints/myCommon'
import { landing, moved, orderOf, wayOf } from './nightOrder'
import NightOrder from './NightOrder.vue'

/**
 * Three ids with gaps, so that 99 below stands for no role.
 */
const roles = [1, 3, 15].map((id) => ({ id, name: `角色${id}` }) as Role)

it('the order names roles of the edition and passes over others', () => {
  expect(orderOf('15,99,3', roles).map(({ id }) => id)).toEqual([15, 3])
  expect(orderOf('', roles)).toEqual([])
})

// Each row gives the start, the rows dragged, how far every row shifts and the final order.
// Dragging 0 by 1.6 lands on 2, so rows 1 and 2 go up by one. Far drags stop at the ends, 0 and 3,
// yet the dragged row's own shift stays unclamped at 40 or -40.
it.each([
  ['less than half a row changes nothing', 1, 0.4, [0, 0.4, 0, 0], 'abcd'],
  ['down two rows', 0, 1.6, [1.6, -1, -1, 0], 'bcad'],
  ['up one row', 2, -1.2, [0, 1, -1.2, 0], 'acbd'],
  ['far past the end', 1, 40, [0, 40, -1, -1], 'acdb'],
  ['far past the top', 3, -40, [1, 1, 1, -40], 'dabc'],
])('dragging %s', (_how, from, rows, ways, order) => {
  const list = [...'abcd']
  expect(list.map((_row, index) => wayOf(index, { from, rows }, 4))).toEqual(ways)
  expect(moved(list, from, landing({ from, rows }, 4)).join('')).toBe(order)
})

/**
 * Looks through the whole document, as the page provided below has the body for its layers. An
 * `aria-label` goes before the visible text.
 */
const button = (label: string) =>
  [...document.querySelectorAll('button')].find((one) => (one.getAttribute('aria-label') ?? one.textContent?.trim()) === label)!

it.each([
  ['保存', true],
  ['关闭', false],
])('an editor hears of a new order, and with "%s" whether to keep it', async (name, if_save) => {
  setActivePinia(createPinia())
  const page = { onTop: shallowRef(true), layers: shallowRef(document.body), route: {} as never }
  // The sheet closes itself by an event, so the handler must feed `open` back as a prop.
  const sheet = mount(NightOrder, {
    props: { open: false, first: roles, other: roles, canDrag: true, 'onUpdate:open': (open: boolean) => sheet.setProps({ open }) },
    global: { provide: { [pageKey as symbol]: page } },
  })
  await sheet.setProps({ open: true })
  // Both lists hold the same roles, and `find` takes the first match: only the first night
  // changes, from 1, 3, 15 to 3, 1, 15.
  button('移动角色1').dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowDown' }))
  button(name).click()
  await nextTick()
  const result = {
    first_night_seq_list: [roles[1], roles[0], roles[2]],
    other_night_seq_list: roles,
    if_change_night_action_roles: true,
    if_save,
  }
  // One event with one argument. The change is reported even when it is not to be kept.
  expect(sheet.emitted('nightOpenrations_close')).toEqual([[result]])
  // Otherwise `button` could find this sheet's buttons in the next case.
  sheet.unmount()
})

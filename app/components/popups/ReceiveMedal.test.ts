// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { nextTick, shallowRef } from 'vue'
import { expect, it, vi } from 'vitest'
import * as API from '@/api'
import { pageKey } from '@/page'
import { useGame } from '@/store/game'
import ReceiveMedal from './ReceiveMedal.vue'

/**
 * One flag for each medal text, in the order they are earned. It reads the whole body because the
 * popup's layers are placed there.
 */
const shows = () => ['玩完1局游戏', '以好人身份赢下5局', '主持1局'].map((text) => document.body.textContent!.includes(text))

it('one tap takes every medal of an evening, and leaves what came meanwhile for the next', async () => {
  setActivePinia(createPinia())
  // This report never settles, so what follows the tap cannot depend on the service's answer.
  vi.spyOn(API.game, 'reportMedal').mockReturnValue(new Promise(() => {}))
  const game = useGame()
  const earn = (id: number, desc: string) => game.pushWaitMedalArr({ id, color_pic: `${id}`, medal_level: 1, desc, surplus_num: 2 })
  earn(1, '玩完1局游戏')
  earn(2, '以好人身份赢下5局')
  const page = { onTop: shallowRef(true), layers: shallowRef(document.body), route: {} }
  const popup = mount(ReceiveMedal, { props: { open: true }, global: { provide: { [pageKey as symbol]: page } } })
  await nextTick()
  expect(shows()).toEqual([true, true, false])
  // Earned while the popup already shows the first two, so the tap below must not take it.
  earn(3, '主持1局')
  ;[...document.querySelectorAll('button')].find(({ textContent }) => textContent?.includes('收下'))!.click()
  await nextTick()
  // The two that were on show have left the queue, and the popup goes on to the third.
  expect(game.waitMedalArr.map(({ id }) => id)).toEqual([3])
  expect(shows()).toEqual([false, false, true])
  popup.unmount()
})

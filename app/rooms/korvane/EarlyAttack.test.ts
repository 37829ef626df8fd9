// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { defineComponent, h, nextTick } from 'vue'
import { shownToast } from '@/components/kit/toast'
import { sampleStatus } from '../../../tests/unit/sample'
import { useMyGame } from '@/store/my_game'
import { provideRoom, storedRoom } from '../frame/useRoom'
import EarlyAttack from './EarlyAttack.vue'
import { voiceRoom } from './korvane'

beforeEach(() => {
  setActivePinia(createPinia())
  shownToast.value = undefined
})

/** What a player reads who has heard so many statuses before an early attack was agreed to. */
async function hear(before: number) {
  mount(
    defineComponent(() => (provideRoom(storedRoom(voiceRoom)), () => h(EarlyAttack))),
    { global: { stubs: { Dialog: true } } },
  )
  for (let heard = 0; heard <= before; heard++) {
    const msg = heard === before ? [{ mId: 7, mType: 7, content: '坏人发起掀刀功能' }] : []
    useMyGame().applyStatus(
      sampleStatus({ game: { status: 6000 }, msgList: { msgNum: msg.length, msg }, lastMId: msg.length * 7, version: heard + 1 } as never),
    )
    await nextTick()
  }
  return shownToast.value?.text
}

it('tells of an early attack as it comes, and not whoever comes in later', async () => {
  expect(await hear(1)).toBe('坏人发起掀刀功能')
  shownToast.value = undefined
  setActivePinia(createPinia())
  expect(await hear(0)).toBeUndefined()
})

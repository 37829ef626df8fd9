// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick, shallowRef } from 'vue'
import { sampleStatus } from '../../../tests/unit/sample'
import { useMyGame } from '@/store/my_game'
import { provideRoom, storedRoom } from '../frame/useRoom'
import EarlyAttack, { type AttackStep } from './EarlyAttack.vue'
import { voiceRoom } from './korvane'

/**
 * The parent holds this as its state: the component gets it as modelValue and writes it back
 * through the update event, so a test can set the step as well as read it. It outlives a test,
 * hence the reset in beforeEach.
 */
const step = shallowRef<AttackStep>()
/**
 * Counts on through the tests and serves message ids and status versions alike: the first message
 * gets id 1 in status version 2, the second id 3 in version 4.
 */
let version = 0

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  step.value = undefined
  mount(
    defineComponent(() => {
      provideRoom(storedRoom(voiceRoom))
      return () => h(EarlyAttack, { modelValue: step.value, 'onUpdate:modelValue': (to) => (step.value = to) })
    }),
    { global: { stubs: { Dialog: true } } },
  )
})

/** The next status of a game in which somebody evil may attack early. */
async function hear({ asked = 0, said }: { asked?: number; said?: number }) {
  const msg = said ? [{ mId: ++version, mType: said, content: '' }] : []
  const status = { game: { status: 6000, bolFAttack: 1, bolFAttackAsk: asked }, msgList: { msgNum: msg.length, msg }, lastMId: version }
  useMyGame().applyStatus(sampleStatus({ ...status, version: ++version } as never))
  await nextTick()
}
async function pass(seconds: number) {
  await vi.advanceTimersByTimeAsync(seconds * 1000)
  return step.value
}

it('tells of an early attack as it comes, and not whoever comes in later', async () => {
  await hear({ said: 7 })
  // The first status only sets the baseline, so a message already in it shows nothing.
  expect(step.value).toBeUndefined()
  await hear({ said: 7 })
  expect(step.value).toBe('agreed')
  expect(await pass(5)).toBe('agreed')
  expect(await pass(1)).toBeUndefined()
})

it('a wish that is left alone goes after 11 seconds, and takes no question with it', async () => {
  await hear({})
  for (let wishes = 0; wishes < 2; wishes++) {
    step.value = 'wish'
    expect(await pass(10)).toBe('wish')
    expect(await pass(1)).toBeUndefined()
  }
  // The question comes 9 seconds into the wish, and the next 15 run past the wish's limit of 11. A
  // timer left over from the wish would clear the question here.
  step.value = 'wish'
  await pass(9)
  await hear({ asked: 1 })
  expect(await pass(15)).toBe('asked')
  await hear({ said: 6 })
  expect(await pass(10)).toBe('lapsed')
  expect(await pass(1)).toBeUndefined()
})

// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { pageKey } from '@/page'
import { type Lesson, tableFor } from './lesson'
import Lessons from './Lessons.vue'

// Vitest hoists this call above the imports, so Lessons.vue already gets these two spies in place
// of real sound when it loads.
vi.mock('@/platform/sound', () => ({ sound: { playEffect: vi.fn(), stopAllEffects: vi.fn() } }))

/**
 * The scene is spread last, so a step can override any of these defaults.
 */
const step = (text: string, scene: Partial<Lesson> = {}): Lesson => ({ clip: `${text}.mp3`, text, pictures: [], stays: 10, ...scene })

it('goes on with a tap on the seat that it asks for, or anywhere else, and ends once', async () => {
  setActivePinia(createPinia())
  const onEnd = vi.fn()
  const lesson = mount(Lessons, {
    props: { lessons: [step('选一个人', { tap: 5 }), step('再点确定', { tap: 'key' })], table: tableFor(8, {}), onEnd },
    global: { provide: { [pageKey as symbol]: { onTop: shallowRef(true), layers: shallowRef(), route: {} } } },
  })
  await lesson.vm.$nextTick()
  expect(lesson.text()).toContain('选一个人')
  // Seats count from 0 while labels count from 1, so `tap: 5` is the seat labelled 6号.
  await lesson.get('[aria-label^="6号"]').trigger('click')
  expect(lesson.text()).toContain('再点确定')
  await lesson.get('footer button').trigger('click')
  // The button in the footer has already ended the last step. This further tap on the lesson
  // itself must not call onEnd again.
  await lesson.trigger('click')
  expect(onEnd).toHaveBeenCalledOnce()
})

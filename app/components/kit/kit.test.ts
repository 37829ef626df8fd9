// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { shallowRef } from 'vue'
import Btn from './Btn.vue'
import CodeInput from './CodeInput.vue'
import { questions, busy, confirm, waitingFor } from './dialogs'
import Slider from './Slider.vue'

test('a button waits for its handler, and works again after a failure', async () => {
  const answers: { fail: (reason: Error) => void }[] = []
  // The handler's promise stays pending until the test rejects it through `answers`, so the second
  // click falls into the wait and must not call the handler again.
  const onClick = vi.fn(() => new Promise((_, fail) => answers.push({ fail })))
  const errorHandler = vi.fn()
  const button = mount(Btn, { props: { onClick }, global: { config: { errorHandler } } })
  await button.trigger('click')
  await button.trigger('click')
  expect(onClick).toHaveBeenCalledOnce()
  // The rejection has to reach Vue's error handler, not vanish in the button, and it also has to
  // end the wait: the third click counts as the second call.
  answers[0]!.fail(new Error('offline'))
  await flushPromises()
  expect(errorHandler).toHaveBeenCalledOnce()
  await button.trigger('click')
  expect(onClick).toHaveBeenCalledTimes(2)
})

// In the second row the digits on both sides of the space are joined, while the 5 of the sentence
// that follows stays out. The third row has full-width digits, which come out as plain ones.
test.each([
  ['12', '12', undefined],
  ['您的验证码：12 34，5分钟内有效', '1234', '1234'],
  ['１２３４', '1234', '1234'],
])('the code field reads %j', async (typed, code, full) => {
  const field = mount(CodeInput)
  await field.get('input').setValue(typed)
  expect(field.emitted('update:modelValue')).toEqual([[code]])
  // `emitted` gives undefined for an event that never came, so a row without a full code expects
  // just that.
  expect(field.emitted('full')).toEqual(full && [[full]])
})

test('after a wrong code, the next digit begins a new one', async () => {
  const field = mount(CodeInput, { props: { modelValue: '1234', error: '验证码错误' } })
  await field.get('input').setValue('12345')
  expect(field.emitted('update:modelValue')).toEqual([['5']])
})

test('a slider keeps to its steps and reports each', async () => {
  const slider = mount(Slider, { props: { label: '人数', min: 8, max: 13, value: 10 } })
  const handle = slider.get('[role=slider]')
  for (const event of ['pointerdown', 'pointerup']) await handle.trigger(event)
  await handle.trigger('keydown', { key: 'ArrowRight' })
  await handle.trigger('keydown', { key: 'End' })
  await handle.trigger('keydown', { key: 'ArrowRight' })
  await slider.setProps({ value: 99 })
  await slider.setProps({ value: 8.4 })
  // A press without a move reports 10, the arrow 11 and End 13. The next arrow is already at the
  // end and says nothing, nor does 99, which is held at 13. At last 8.4 is rounded to 8.
  expect(slider.emitted('change')).toEqual([[10], [11], [13], [8]])
})

test('questions are asked one after the other', async () => {
  const first = confirm({ text: '退出？' })
  const second = confirm({ text: '真的？' })
  questions[0]!.answer(true)
  // An answered question leaves the list, so the second one is now at index 0.
  expect(questions.map(({ text }) => text)).toEqual(['真的？'])
  questions[0]!.answer(false)
  expect(await Promise.all([first, second])).toEqual([true, false])
})

test('a question goes by itself when it is too late for an answer', async () => {
  const over = shallowRef(false)
  const asked = confirm({ text: '出手？' }, () => over.value)
  // Nobody calls `answer` here: the getter turning true is enough to settle the question as a no.
  over.value = true
  expect(await asked).toBe(false)
  expect(questions).toEqual([])
})

test('the app is free again once the last work is done, even badly', async () => {
  let save: ((answer: string) => void) | undefined
  const saving = busy('正在保存', new Promise<string>((done) => (save = done)))
  const uploading = busy('正在上传', Promise.reject(new Error('offline')))
  // The newer work names the wait. Its promise is rejected already, but nothing has been awaited
  // yet, so the failure hasn't been noticed.
  expect(waitingFor.value).toBe('正在上传')
  await expect(uploading).rejects.toThrow('offline')
  // When the newer work fails, the older one that still runs gives its text again.
  expect(waitingFor.value).toBe('正在保存')
  save!('saved')
  expect(await saving).toBe('saved')
  expect(waitingFor.value).toBeUndefined()
})

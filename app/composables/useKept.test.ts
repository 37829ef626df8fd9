/*
 * Checks that a form's words outlive the form through storage, and when they are dropped. Each
 * `opened` call reads storage afresh, as reopening the page would.
 */
import '../../tests/unit/browser'
import { effectScope, nextTick } from 'vue'
import { beforeEach, expect, it } from 'vitest'
import { storage } from '@/platform/storage'
import { useKept } from './useKept'

beforeEach(() => storage.clear())

/** Opens the form as its page does, and closes it with that. */
function opened(about?: string) {
  const scope = effectScope()
  return { ...scope.run(() => useKept('form', () => ({ name: '', roles: [] as number[] }), about))!, close: () => scope.stop() }
}

it('gives back what was typed after the app was closed, until the form has arrived', async () => {
  const first = opened()
  first.form.name = '雾港'
  first.form.roles.push(7)
  // The watcher writes on the next flush; closing before that would lose the words.
  await nextTick()
  first.close()

  const second = opened()
  expect([second.form, second.isTouched.value]).toEqual([{ name: '雾港', roles: [7] }, true])
  second.done()
  second.form.name = '太晚了'
  // `done` has stopped the watcher, so this late change isn't stored.
  await nextTick()
  expect(opened().isTouched.value).toBe(false)
})

it('begins anew for another record, and when somebody wants to', async () => {
  const first = opened('1/1')
  first.form.name = '雾港'
  await nextTick()
  expect(opened('1/2').form.name).toBe('')
  first.clear()
  // A form equal to its blank is stored as undefined, which replaces the earlier words.
  await nextTick()
  expect([first.form.name, opened('1/1').isTouched.value]).toEqual(['', false])
})

/*
 * Drives `usePages` with loaders written in each test, over plain numbers that are their own keys.
 * Each test pages forward, then checks the list and its flags, above all what stays when a load
 * fails or comes late.
 */
import { effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { type Paging, usePages } from './usePages'

/**
 * `usePages` registers a dispose hook, so it runs inside an effect scope.
 */
const pages = (load: Paging<number>['load'], pageSize?: number) => effectScope().run(() => usePages({ load, keyOf: (n) => n, pageSize }))!

test('pages follow each other once, and the short one is the last', async () => {
  const load = vi.fn(async (page: number, _last?: number) => [[], [1, 2, 3], [3, 4, 5], [6]][page] ?? [])
  const list = pages(load, 3)
  await list.more()
  // The first call sets `loading` before it waits, so the second returns at once and page 2 is
  // loaded only once.
  await Promise.all([list.more(), list.more()])
  expect(list.items.value).toEqual([1, 2, 3, 4, 5])
  await list.more()
  await list.more()
  expect(list.items.value).toEqual([1, 2, 3, 4, 5, 6])
  expect(load.mock.calls).toEqual([
    [1, undefined],
    [2, 3],
    [3, 5],
  ])
})

test('without a size, a page that brings nothing new is the last', async () => {
  const list = pages(async () => [1, 2])
  await list.more()
  expect(list.ended.value).toBe(false)
  await list.more()
  expect(list.ended.value).toBe(true)
  expect(list.items.value).toEqual([1, 2])
})

test('a failed page keeps what is shown and can be tried again', async () => {
  let online = true
  const list = pages(async (page) => {
    if (!online) throw new Error('offline')
    return [page]
  })
  await list.more()
  online = false
  await list.more()
  expect([list.failed.value, list.items.value]).toEqual([true, [1]])
  // After a failure `more` does nothing; `retry` repeats page 2, the one that failed.
  await list.more()
  online = true
  await list.retry()
  expect([list.failed.value, list.items.value]).toEqual([false, [1, 2]])
  online = false
  await list.reload()
  expect([list.failed.value, list.items.value]).toEqual([true, [1, 2]])
})

test('an answer that a reload has overtaken is dropped', async () => {
  const answers: ((items: number[]) => void)[] = []
  const list = pages(() => new Promise((answer) => answers.push(answer)))
  const first = list.more()
  const second = list.reload()
  answers[1]!([2])
  await second
  // The reload raised the count of askings, so this late answer no longer matches and 1 never
  // shows.
  answers[0]!([1])
  await first
  expect(list.items.value).toEqual([2])
})

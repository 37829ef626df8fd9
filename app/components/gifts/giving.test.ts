// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import * as API from '@/api'
import { quickGifts } from './giving'

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
})
afterEach(() => vi.useRealTimers())

it('counts every quick tap once, also those that come while a gift is on its way', async () => {
  const sent: [giftId: number, yUId: number, giftCount: number][] = []
  vi.spyOn(API.game, 'sendGift').mockImplementation(async ({ giftArr }) => {
    const [{ giftId, yUId, giftCount }] = JSON.parse(String(giftArr))
    sent.push([giftId, yUId, giftCount])
    await new Promise((answered) => setTimeout(answered, 1000))
    return { error: { errno: 200, errmsg: '', usermsg: '' } } as never
  })
  const give = quickGifts('')
  const [flower, bomb] = [1, 3]
  for (const [gift, to] of [
    [flower, 10],
    [flower, 10],
    [bomb, 10],
    [flower, 11],
  ] as const)
    give(gift, to)
  await vi.advanceTimersByTimeAsync(600)
  for (let tap = 0; tap < 2; tap++) give(flower, 10)
  await vi.advanceTimersByTimeAsync(3000)
  expect(sent).toEqual([
    [flower, 10, 2],
    [bomb, 10, 1],
    [flower, 11, 1],
    [flower, 10, 2],
  ])
})

// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import * as API from '@/api'
import type { GiftOrder } from '../../../protocol/endpoints/game'
import { quickGifts } from './giving'

beforeEach(() => {
  // Both the pause that gathers taps and the slow answer below run on timers, so the test moves
  // time by hand.
  vi.useFakeTimers()
  setActivePinia(createPinia())
})
afterEach(() => vi.useRealTimers())

it('counts every quick tap once, also those that come while gifts are on their way', async () => {
  const sent: [giftId: number, yUId: number, giftCount: number][][] = []
  vi.spyOn(API.game, 'sendGift').mockImplementation(async ({ giftArr }) => {
    const orders = JSON.parse(String(giftArr)) as GiftOrder[]
    sent.push(orders.map(({ giftId, yUId, giftCount }) => [giftId, yUId, giftCount]))
    // The answer takes a second, so the batch that leaves after 200 ms is still on its way when
    // the taps at 600 ms come.
    await new Promise((answered) => setTimeout(answered, 1000))
    return { error: { errno: 200, errmsg: '', usermsg: '' } } as never
  })
  const give = quickGifts('')
  const tap = (giftId: number, yUId: number, most?: number) => give({ giftId, yUId, giftCount: 1, giftType: 1 }, most)
  const [flower, bomb] = [1, 3]
  tap(flower, 10)
  tap(flower, 10)
  tap(bomb, 10)
  tap(flower, 11)
  await vi.advanceTimersByTimeAsync(600)
  // With a limit of 2, the waiting count goes 1, 2, then min(2, 3) = 2. These taps go out only
  // once the first batch is answered.
  for (let time = 0; time < 3; time++) tap(flower, 10, 2)
  await vi.advanceTimersByTimeAsync(3000)
  // Wishes keep the order of their first tap, and the same gift for another receiver is an entry
  // of its own.
  expect(sent).toEqual([
    [
      [flower, 10, 2],
      [bomb, 10, 1],
      [flower, 11, 1],
    ],
    [[flower, 10, 2]],
  ])
})

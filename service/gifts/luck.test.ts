/*
 * Checks the wheel's odds and its burst. `share` replaces chance with a thousand evenly spaced
 * values, so a prize's share can be counted and the results are the same on every run.
 */
import { expect, it } from 'vitest'
import { BURST_POINTS, BURST_SECONDS, wheelPrizes } from '../../protocol/wheel'
import { gifts } from '../goods/priceList'
import { gainPoint, type Luck, noLuck, prizeFor } from './luck'

const NOW = 1_000_000
/** How many of a thousand tickets, spread evenly over all chances, win the prize. */
const share = (id: number, luck: Luck, now = NOW) =>
  Array.from({ length: 1000 }, (_, at) => prizeFor(luck, now, at / 1000)).filter((prize) => prize.id === id).length

it('gives every prize its chance, and each is a gift that can be given', () => {
  expect(wheelPrizes.reduce((sum, { chance }) => sum + chance, 0)).toBe(100)
  for (const { id, chance, gift, name } of wheelPrizes) {
    // Chances are parts of a hundred, hence the factor of 10. A precision of -1 lets the count be
    // off by less than 5 tickets.
    expect(share(id, noLuck)).toBeCloseTo(chance * 10, -1)
    expect(gifts).toContainEqual(expect.objectContaining({ picture: gift, name }))
  }
  expect(wheelPrizes.map(({ slot }) => slot)).toEqual([0, 1, 2, 4, 5, 3])
})

it('bursts at the last point, for three minutes, in favour of one of the best', () => {
  const nearly = { ...noLuck, points: BURST_POINTS - 2 }
  expect(gainPoint(nearly, NOW, 0)).toEqual({ ...nearly, points: BURST_POINTS - 1 })
  // 0.99 times two best prizes rounds down to index 1, the prize with id 2.
  const burst = gainPoint({ ...nearly, points: BURST_POINTS - 1 }, NOW, 0.99)
  expect(burst).toEqual({ points: 0, burstUntil: NOW + BURST_SECONDS * 1000, favoured: 2 })
  // Three of a hundred become fifteen of a hundred and twelve.
  expect(share(2, burst)).toBeCloseTo(134, -1)
  // At `burstUntil` itself the burst is already over, so the prize is back to 3 of a hundred.
  expect(share(2, burst, burst.burstUntil)).toBeCloseTo(30, -1)
})

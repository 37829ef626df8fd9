/*
 * Follows things through their time: what is worn in the wardrobe, pieces in the bag, and the
 * words for what is left. The clock is fixed at `now` before each test and moved by hand, mostly
 * to the very moment at which something ends, since that moment already counts as over.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createAccount } from '../accounts/account'
import { userRecord } from '../accounts/profile'
import { DAY, HOUR } from '../time'
import { bagOf, countOf, putInBag, takeFromBag } from './bag'
import { validity } from './validity'
import { isWorn, own, ownsUntil, takeOff, takeOffOld, wardrobeOf, wear } from './wardrobe'

const now = Date.parse('2026-03-10T12:00:00+08:00')
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now }))
afterEach(() => void vi.useRealTimers())

it('has one of each kind on, and takes off what has run out', () => {
  const account = createAccount({})
  own(account, 'frame-cat', 7)
  own(account, 'frame-sun')
  own(account, 'speak-stars', 1)
  for (const picture of ['frame-sun', 'frame-cat', 'speak-stars']) wear(account, picture)
  expect(['frame-sun', 'frame-cat', 'speak-stars'].map((picture) => isWorn(account, picture))).toEqual([false, true, true])
  // The cat's ears have replaced this one, so taking it off must not touch them.
  takeOff(account, 'frame-sun')
  expect(userRecord(account).userBase).toMatchObject({
    equipAvatarFrame: '/goods/frame-cat.svg',
    equipMicrophoneEffects: '/svga/speak-stars.svga',
  })

  vi.setSystemTime(now + DAY)
  takeOffOld()
  expect([isWorn(account, 'frame-cat'), isWorn(account, 'speak-stars'), ownsUntil(account, 'speak-stars')]).toEqual([
    true,
    false,
    undefined,
  ])
  // The last look was at one day, so this one finds what ended after that, up to and including
  // now.
  vi.setSystemTime(now + 7 * DAY)
  takeOffOld()
  expect(userRecord(account).userBase.equipAvatarFrame).toBe('')
  // It can still be seen, to be bought again.
  expect(wardrobeOf(account).map(({ goods, until }) => [goods, validity(until)])).toEqual([
    ['speak-stars', '已过期'],
    ['frame-sun', '永久'],
    ['frame-cat', '已过期'],
  ])
  // New days begin now, not where the old ones ended.
  own(account, 'frame-cat', 3)
  // Seven days have passed and three are new; nothing was left to add.
  expect(ownsUntil(account, 'frame-cat')).toBe(now + 10 * DAY)
})

it('uses up first what runs out first, and never more than there is', () => {
  const account = createAccount({})
  putInBag(account, 'card-time', 2)
  putInBag(account, 'card-time', 2, 3)
  putInBag(account, 'card-time', 1, 1)
  expect(bagOf(account)).toEqual([{ thing: 'card-time', count: 5, until: now + DAY }])
  // The first takes the piece that ends tomorrow and one of those with three days. Three are left,
  // so asking for four takes none.
  expect([takeFromBag(account, 'card-time', 2), takeFromBag(account, 'card-time', 4)]).toEqual([true, false])
  expect(bagOf(account)).toEqual([{ thing: 'card-time', count: 3, until: now + 3 * DAY }])
  vi.setSystemTime(now + 3 * DAY)
  // The two that are left have no end.
  expect([countOf(account, 'card-time'), takeFromBag(account, 'card-time', 2), bagOf(account)]).toEqual([2, true, []])
})

// Parts are rounded up, and exactly one day is still told in hours.
it.each([
  [0, '永久'],
  [now + 3 * DAY - HOUR, '剩3天'],
  [now + DAY, '剩24小时'],
  [now + 5 * HOUR, '剩5小时'],
  [now + 1, '剩1小时'],
  [now, '已过期'],
])('what ends at %i is %s', (until, words) => expect(validity(until)).toBe(words))

/*
 * Feeds gifts one after another into the banner lanes and compares what both show after each. The
 * lanes that one gift leaves behind are the start for the next, so counts and the turn marker
 * carry over within a sequence.
 */
import { expect, it } from 'vitest'
import type { GiftQueueItem } from '../session/feed'
import { clear, emptyLanes, type Lanes, place } from './lanes'

let mId = 0
/**
 * Each gift gets an mId of its own, as a repeat must be recognised although its mId and count
 * differ.
 */
const gift = (fromUser: string, toUser: string, giftNum = 1, more: Partial<GiftQueueItem> = {}) =>
  ({ mId: ++mId, fromUser, toUser, giftId: 1, fromAvat: 'a.jpg', giftNum, ...more }) as GiftQueueItem

/** What the lanes show after each gift: sender and count. */
function watch(gifts: GiftQueueItem[], lanes: Lanes = emptyLanes) {
  return gifts.map((item) => {
    lanes = place(lanes, item)
    // An empty lane becomes an empty string, so 'A1 ' means that only the first lane is in use.
    return lanes.shown.map((shown) => (shown ? `${shown.fromUser}${shown.giftNum}` : '')).join(' ')
  })
}

it('counts repeats on the lane that shows the gift', () => {
  expect(watch([gift('A', 'B'), gift('A', 'B'), gift('A', 'B', 5)])).toEqual(['A1 ', 'A2 ', 'A7 '])
})

it('fills both lanes, then lets the others take turns on the first', () => {
  // The second gift sets the marker to 0, and placing a newcomer on full lanes sets it to 0 again,
  // so G replaces E while C stays.
  expect(watch([gift('A', 'B'), gift('C', 'D'), gift('E', 'F'), gift('G', 'H')])).toEqual(['A1 ', 'A1 C1', 'E1 C1', 'G1 C1'])
})

it('knows a repeat by its people and gift while both lanes show, and by everything while one does', () => {
  const [renewed] = [{ fromAvat: 'new.jpg' }]
  expect(watch([gift('A', 'B'), gift('C', 'D'), gift('C', 'D', 2, renewed)])).toEqual(['A1 ', 'A1 C1', 'A1 C3'])
  const onlySecond = clear([gift('A', 'B'), gift('C', 'D')].reduce<Lanes>(place, emptyLanes), 0)
  // With one lane in use the new portrait makes this a different gift, which takes the free lane.
  // With the same portrait it is a repeat and adds up: 1 + 2 = 3.
  expect(watch([gift('C', 'D', 2, renewed)], onlySecond)).toEqual(['C2 C1'])
  expect(watch([gift('C', 'D', 2)], onlySecond)).toEqual([' C3'])
})

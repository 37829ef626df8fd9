/*
 * Checks the plain functions behind a room's extras: who is announced on arrival, which effects
 * have played, who can get a gift, which animations are left out and how comments fly. The small
 * factories fill in just some fields and cast the result to the full type, so a function that
 * starts to read another field finds undefined here.
 */
import { expect, it } from 'vitest'
import type { FullScreenItem } from '../session/feed'
import type { Seat, SeatEntry } from '../../../protocol/records'
import type { CommentMessage } from '../../../protocol/status'
import { arrivals, markPlayed } from './arrivals'
import { fly, nextTrack } from './flight'
import { isSurplus } from './lanes'
import { receivers } from './receivers'

/**
 * Without a second argument the seat number equals the player number, so the later tests can tell
 * the two apart only where they pass both.
 */
const seat = (korvaneId: number, seqId = korvaneId) =>
  ({ isEmpty: 0, userBase: { korvaneId, nickName: `P${korvaneId}`, cdnPortraitUrl: '' }, userGame: { seqId } }) as SeatEntry
const empty: Seat = { isEmpty: 1 }
const ids = (people: { korvaneId: number }[]) => people.map(({ korvaneId }) => korvaneId)

it('announces the player on coming in, and then whoever is new at the table', () => {
  const me = seat(3)
  expect(ids(arrivals(undefined, [seat(1), seat(2), me], me))).toEqual([3])
  expect(ids(arrivals([empty, empty], [seat(1), empty], me))).toEqual([1])
  // Player 1 has left, 2 sits where nobody was and 4 has a seat that the earlier list did not
  // have. Player 3 is in both lists and stays out of the result.
  expect(ids(arrivals([seat(1), empty, me], [empty, seat(2), me, seat(4)], me))).toEqual([2, 4])
  expect(arrivals([seat(1), me], [seat(1), empty], me)).toEqual([])
})

it('plays the effect of a player once in a room, and forgets other rooms', () => {
  const first = markPlayed(['7_1', '8_1'], 8, 2)
  // The record of room 7 is dropped as soon as room 8 is marked, so the list holds one room at a
  // time.
  expect(first).toEqual({ isNew: true, records: ['8_1', '8_2'] })
  expect(markPlayed(first.records, 8, 2).isNew).toBe(false)
  expect(markPlayed(first.records, 9, 2)).toEqual({ isNew: true, records: ['9_2'] })
})

it('lists who can get a gift: the player, the storyteller, then by seat; and whoever watches and is meant', () => {
  const self = seat(6, 2)
  // The player also sits at the table with seqId 2 and is collected twice. The first entry wins,
  // so the label is '自己' and not '3'. The others are sorted by seqId and labelled one higher: 0
  // becomes '1' and 1 becomes '2'.
  const list = receivers([seat(5, 1), empty, seat(4, 0), self], seat(9, 15), self, seat(7, -1))
  expect(list.map(({ korvaneId, label }) => [korvaneId, label])).toEqual([
    [6, '自己'],
    [9, '说书'],
    [4, '1'],
    [5, '2'],
    [7, '观众'],
  ])
})

const queue = (...pictures: string[]) => pictures.map((picUrl) => ({ picUrl }) as FullScreenItem)

it('leaves repeats out only when many animations wait', () => {
  expect(isSurplus(queue('a', 'a', 'a'))).toBe(false)
  // Six wait behind the first, which is just enough to count as many, and the last of them repeats
  // its picture. The next case has as many waiting but no second 'a', so the first one plays.
  expect(isSurplus(queue('a', 'b', 'b', 'b', 'b', 'b', 'a'))).toBe(true)
  expect(isSurplus(queue('a', 'b', 'b', 'b', 'b', 'b', 'b'))).toBe(false)
})

it('flies comments on three tracks, never two in a row on the same one', () => {
  // 0.49 and 0.5 lie on either side of the split that picks one of the two remaining tracks.
  for (const track of [0, 1, 2] as const) for (const random of [0, 0.49, 0.5, 0.99]) expect(nextTrack(track, random)).not.toBe(track)
  const comment = { content: '加油', danName: '', user: seat(1) } as unknown as CommentMessage
  // An empty danName falls back to the nickname, hence 'P1'.
  expect(fly(comment, 1, 2, 0.5)).toMatchObject({ name: 'P1', track: 2 })
})

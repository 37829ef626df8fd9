/*
 * Drives whole games by hand, with a made-up clock and constant chance, to pin down who may end
 * the speeches and when the phase moves on. The helper ticks a fresh game up to the speeches and
 * hands back that state with a function that ends one seat's speech a second later. States are
 * never changed in place, so a test can try several seats against the same one.
 */
import { expect, it } from 'vitest'
import { korvane } from '.'
import { phase } from '../../../protocol/games/korvane'
import type { Moment } from '../game'
import type { Korvane } from './state'
import type { Variant } from './rulebook'

const at = (seconds: number, robots?: number[]): Moment => ({
  now: seconds * 1000,
  after: (more) => (seconds + more) * 1000,
  random: () => 0.5,
  options: {},
  robots,
})

/** Five people who begin to speak about a team. */
function speeches(talk: Variant['talk'], robots?: number[]) {
  const game = korvane({ talk })
  let state: Korvane = game.start({ seats: [0, 1, 2, 3, 4] }, at(0))
  // Each tick lands exactly on the deadline of the phase before it. The robots must be passed
  // here, since the speakers are chosen on entering the speeches.
  while (state.status !== phase.speeches) state = game.tick(state, at(state.until / 1000, robots))
  const now = at(state.since / 1000 + 1)
  return { state, end: (before: Korvane, seat: number) => game.act(before, seat, { name: 'overspeech', given: {} }, now) }
}

it('in writing, each one who is done gives their time back, and the last one ends the phase', () => {
  const { state, end } = speeches('text')
  const first = end(state, 2)
  expect(state.until - first.until).toBe(30_000)
  expect(() => end(first, 2)).toThrow('请等待其他玩家')
  // With seat 2 done already, these four empty the list of speakers, and only the last of them
  // moves the phase on.
  expect([0, 1, 3, 4].reduce(end, first).status).toBe(phase.confirm)
})

it('round a real table, the captain ends it', () => {
  const { state, end } = speeches('table')
  const { captain } = state
  expect(() => end(state, (captain + 1) % 5)).toThrow('请等待其他玩家')
  expect(end(state, captain).status).toBe(phase.confirm)
})

it('a robot captain leaves it to the people round the table', () => {
  const { captain } = speeches('table').state
  // The first game only tells who is captain: with chance fixed, the second one picks the same
  // seat.
  const { state, end } = speeches('table', [captain, (captain + 1) % 5])
  expect(() => end(state, captain)).toThrow('请等待其他玩家')
  expect(end(state, (captain + 2) % 5).status).toBe(phase.confirm)
})

it('so does a robot that takes over from the captain meanwhile', () => {
  const { state, end } = speeches('table')
  const { captain } = state
  const left = korvane({ talk: 'table' }).wake!(state, at(state.since / 1000 + 1, [captain]))
  expect(() => end(left, captain)).toThrow('请等待其他玩家')
  expect(end(left, (captain + 1) % 5).status).toBe(phase.confirm)
})

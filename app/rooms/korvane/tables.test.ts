/*
 * Holds the rules of a Korvane table against hand-made statuses: which Lancelot is evil by now,
 * how a line-up reads, what is heard at night and which key ends a speech. Each test passes a
 * small status straight to the function it checks. Only the night test depends on the time, so it
 * fakes the clock.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { BOSS, EVIL_LANCELOT, GOOD_LANCELOT, phase, SEER } from '../../../protocol/games/korvane'
import type { KorvaneStatus } from '../../../protocol/status'
import { sampleSeat, sampleStatus } from '../../../tests/unit/sample'
import { lineUpText } from './lineUp'
import { tableCues } from './night'
import { isEvilNow } from './sides'
import { endOfSpeech } from './speeches'

// Runs after failures too, so a frozen clock cannot leak into the next test.
afterEach(() => vi.useRealTimers())

/**
 * Fields in more replace whole top-level parts of the sample, while taskResult is there unless
 * game brings its own.
 */
const status = (game: object, more: object = {}) =>
  sampleStatus({ game: { taskResult: {}, ...game }, ...more } as never) as unknown as KorvaneStatus

it.each([
  [0, [false, true]],
  [1, [false, true]],
  [2, [true, false]],
  [4, [false, true]],
])('in mission %i the two Lancelots are evil: %o', (round, evil) => {
  // Each 1 among the first round digits swaps the two: round 2 reads "01", one swap, and round 4
  // reads "0101", two swaps, so both are back where they began.
  const now = status({ roleChangeRule: '01010', round })
  expect([GOOD_LANCELOT, EVIL_LANCELOT].map((role) => isEvilNow(role, now))).toEqual(evil)
  expect([SEER, BOSS].map((role) => isEvilNow(role, now))).toEqual([false, true])
})

// The counts add up to the table: five good and three evil make 8, six and four make 10.
it('tells who plays with Lancelots', () => {
  expect(lineUpText(8, undefined, true)).toEqual({ good: '好兰斯洛特，梅林，派西维尔，2*忠臣', evil: '坏兰斯洛特，莫甘娜，黑老大' })
  expect(lineUpText(10, undefined, true)).toEqual({
    good: '好兰斯洛特，梅林，派西维尔，3*忠臣',
    evil: '坏兰斯洛特，黑老大，莫甘娜，奥伯伦',
  })
})

/** What a phone says of the night at a table of this size. */
const night = (num: number, statusStartTime: number) =>
  tableCues(
    status({ status: phase.cards, statusStartTime }, { zroom: { num, roleConfig: { max: num, roleData: { 10: '2,6' } } } }),
    undefined,
  ).map((file) => /table-(.+)\.mp3/.exec(file)?.[1])

// The faked clock stands at 1000 seconds and statusStartTime is in seconds, so 999 is a night that
// began one second ago.
it('tells the night aloud, in order and for this table; a phone that slept joins in, and says nothing else too late', () => {
  vi.useFakeTimers({ now: 1_000_000 })
  expect(night(5, 999)).toEqual(['cards', 'close', 'evil', 'evil-close', 'seer', 'seer-close', 'knight', 'knight-close', 'open'])
  expect(night(10, 999)).toEqual([
    'cards',
    'close',
    'loner',
    'evil',
    'evil-close',
    'boss',
    'seer',
    'seer-close',
    'knight',
    'knight-close',
    'open',
  ])
  // Twenty seconds late, the night still gives all nine cues; a vote that began 100 seconds ago
  // gives none.
  expect(night(5, 980)).toHaveLength(9)
  const cues = [999, 900].map((statusStartTime) => tableCues(status({ status: phase.vote, statusStartTime }), undefined).length)
  expect(cues).toEqual([1, 0])
})

// An empty floor means that nobody has the word alone. The player sits on seat 2, so floor 2 is
// their own speech and floor 1 somebody else's, which leaves them no key.
it.each([
  [phase.speeches, {}, '', { text: ['发言结束', '开始投票'], idle: false }],
  [phase.speeches, { overSpeech: 1 }, '', { text: ['发言结束', '开始投票'], idle: true }],
  [phase.plot, { badOverSpeech: 1 }, '', { text: ['讨论结束', '选择梅林'], idle: true }],
  [phase.speeches, {}, 2, { text: '结束发言', idle: false }],
  [phase.speeches, {}, 1, undefined],
  [phase.vote, {}, '', undefined],
] as const)('in phase %i whoever has %o and hears %s ends the speech by %o', (now, game, floor, key) => {
  // Rows without a key compare with undefined itself; the others check text and idle, and leave
  // main open.
  expect(endOfSpeech(status({ status: now }, { floor, user: sampleSeat(2, game, { isSelf: 1 }) }))).toEqual(
    key && expect.objectContaining(key),
  )
})

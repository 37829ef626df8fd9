/*
 * Plays out table talk on a small fixed town and checks that what robots say can be read back
 * correctly. Sentences go through the same readers that robots use on people, so the wording and
 * the parsing have to change together. The later tests build up a memory of lines or whispers, let
 * a robot speak, and feed its words back in before it speaks again. That way they check that a
 * liar's cover, which is worked out anew each time, agrees with what was said before.
 */
import { describe, expect, it } from 'vitest'
import type { Moment } from '../../game'
import { EVIL_SIDE, type Memory, type Whisper } from '../../whispers'
import type { News } from '../news'
import { CHEF, DRUNK, EMPATH, IMP, INVESTIGATOR, MONK, POISONER, SEER } from '../roles'
import type { Town } from '../town'
import { claimsIn } from './claims'
import { newsIn, selfNamed, shotIn } from './listening'
import { isAgainst } from './reasons'
import { converse } from './speaking'
import { knownTo } from './tales'
import { claim, retellings } from './words'

/**
 * The index is the seat, and speech counts from one: "3号" is seat 2, the SEER. Seats 5 and 6 are
 * the evil side. Many expectations below depend on this order.
 */
const cards = [CHEF, EMPATH, SEER, MONK, DRUNK, POISONER, IMP]
/**
 * The drunk is the one seat whose shown card differs from its role, and a good robot claims the
 * shown one. The seed feeds the dice, so the same seed and memory give the same cover.
 */
const town = (seed: number, round = 2): Town => ({
  status: 0,
  since: 0,
  until: 0,
  seed,
  round,
  votes: [],
  story: [],
  players: Object.fromEntries(cards.map((role, seat) => [seat, { role, shown: role === DRUNK ? INVESTIGATOR : role, hasVote: true }])),
})
/**
 * Wording is picked with real randomness here, so tests that use this have to hold for whichever
 * sentence comes out.
 */
const moment: Moment = { now: 0, after: () => 0, random: Math.random, options: {} }

// Both values of `found`, and a role with two seats and with one, are listed because `retellings`
// words them differently.
it.each<News>([
  { kind: 'pairs', count: 0 },
  { kind: 'neighbours', seats: [1, 3], count: 2 },
  { kind: 'noOutsiders' },
  { kind: 'demon', seats: [0, 4], found: true },
  { kind: 'demon', seats: [0, 4], found: false },
  { kind: 'role', seats: [2, 5], role: POISONER },
  { kind: 'role', seats: [10], role: IMP },
])('whatever words robots tell $kind in, others understand the same', (news) => {
  // The text stands on both sides so that a failure shows which sentence was misread. Neighbour
  // sentences name no seats, so the callback supplies them.
  for (const text of retellings(news)) expect([text, newsIn(text, { neighbours: () => [1, 3] })]).toEqual([text, news])
})

// Seat 0 speaks each of these, so in a circle of seven its neighbours are 1 and 6.
it.each([
  ['我是厨师，0', CHEF, { kind: 'pairs', count: 0 }],
  ['我真是共情者，左右有一个坏人', EMPATH, { kind: 'neighbours', seats: [1, 6], count: 1 }],
  ['我是占卜师，昨晚查了3号和5号，没有恶魔', SEER, { kind: 'demon', seats: [2, 4], found: false }],
  ['又来？我没骗人。不藏了，我是占卜师。3号和5号里面，有一个是恶魔，信不信由你们', SEER, { kind: 'demon', seats: [2, 4], found: true }],
])('understands people: %s', (text, role, news) => {
  expect(selfNamed(text)!.role).toBe(role)
  const memory: Memory = { whispers: [], lines: [{ mType: 11, mId: 1, mRound: 2, since: 0, publicSeqId: 0, content: text }] }
  expect(Object.values(claimsIn(town(0.5), memory, 3).get(0)!.news)).toEqual([news])
})

// A question about shooting, or telling what another seat is, must not count as a shot.
it.each([
  ['我向3号开枪！', 2],
  ['我是猎手，我向12号放箭', 11],
  ['要不要向3号开枪？', undefined],
  ['3号说我是猎手', undefined],
])('hears in "%s" who is shot', (text, seat) => {
  expect(shotIn(text)).toBe(seat)
})

/**
 * Each pair becomes one public line of round 2, in the order given, which decides who spoke last.
 */
const heard = (...words: [seat: number, content: string][]): Memory => ({
  whispers: [],
  lines: words.map(([publicSeqId, content], mId) => ({ mType: 11, mId, mRound: 2, since: 0, publicSeqId, content })),
})
/** In a hurry for an answer, in none for a remark. */
const saidBy = (seat: number, memory: Memory) => converse(town(0.5), seat, { ...moment, random: () => 0.49 }, memory)?.given.text

describe('who is asked who they are', () => {
  it.each(['3号，你是什么身份？', '3号你到底是谁', '三号报一下身份', '3号你的身份呢？', '3号昨晚查了谁？', '3号，你是好人吗？'])(
    'says so in public, once, and nobody else does: %s',
    (question) => {
      expect(saidBy(1, heard([0, question]))).toBeUndefined()
      const text = saidBy(2, heard([0, question]))!
      expect(selfNamed(text)!.role).toBe(SEER)
      // Once its own answer is among the lines, the question is settled and the robot stays
      // silent.
      expect(saidBy(2, heard([0, question], [2, text]))).toBeUndefined()
    },
  )

  it('knows to be meant after having spoken, but not by who only tells of them', () => {
    // The question names no number, so it falls to seat 2, who spoke just before it.
    expect(saidBy(2, heard([2, '早'], [0, '你是什么身份？']))).toContain('占卜师')
    expect(saidBy(3, heard([2, '早'], [0, '你是什么身份？']))).toBeUndefined()
    for (const told of ['3号还没报身份', '先报个身份，我是厨师。3号和5号里面有恶魔']) expect(saidBy(2, heard([0, told]))).toBeUndefined()
  })

  it('tells others the same in private each time they ask, and the truth to none but the own side', () => {
    const [demon, minion] = [6, 5]
    const asked = (from: number, to = demon) => {
      // Each call starts a new conversation, so equal covers across calls can't come from
      // remembered whispers.
      const whispers: Whisper[] = []
      return Array.from({ length: 3 }, () => {
        whispers.push({ from, to, text: '你是什么身份？', at: 1, round: 2 })
        const { text = '', to: answered } = converse(town(0.5), demon, moment, { whispers, lines: [] })!.given
        // The answer goes back into the memory, so the second and third replies are given with the
        // earlier ones known.
        whispers.push({ from: demon, to: Number(answered), text, at: 1, round: 2 })
        return text
      })
    }
    const cover = selfNamed(asked(0)[0]!)!.role
    for (const text of asked(0)) {
      expect(selfNamed(text)!.role).toBe(cover)
      expect(text).not.toContain('小恶魔')
    }
    for (const text of [...asked(minion), ...asked(minion, EVIL_SIDE)]) {
      expect(text).toContain('小恶魔')
      // What it remembers of itself, and says to everybody else.
      expect(selfNamed(text)!.role).toBe(cover)
    }
  })
})

it('a liar stays with who he said to be and what he said he knew', () => {
  for (let seed = 0; seed < 1; seed += 0.02) {
    const memory: Memory = { whispers: [], lines: [] }
    // Two claims in each of two rounds: repeating must add nothing, so at most two nights carry
    // news.
    for (const round of [2, 2, 4, 4]) {
      const content = claim(town(seed, round), 6, memory, moment)
      memory.lines.push({ mType: 11, mId: memory.lines.length, mRound: round, since: 0, publicSeqId: 6, content })
    }
    const told = claimsIn(town(seed, 4), memory, 0).get(6)!
    expect([IMP, POISONER, DRUNK]).not.toContain(told.role)
    expect(told.before).toBeUndefined()
    expect(Object.keys(told.news).length).toBeLessThan(3)
  }
})

it.each([
  [5, 6],
  [6, 5],
])('a liar on seat %i never points at seat %i, its own side', (liar, friend) => {
  const memory: Memory = { whispers: [], lines: [] }
  const told = Array.from({ length: 100 }, (_, at) => Object.values(knownTo(town(at / 100), liar, memory, moment))).flat()
  // Some covers learn nothing and yield no news. Without this floor the next check could pass on
  // an empty list.
  expect(told.length).toBeGreaterThan(20)
  expect(told.filter((news) => isAgainst(news, friend))).toEqual([])
})

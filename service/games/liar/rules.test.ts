/*
 * Drives the game through start, tick, act and outcome without a server or a real clock. `until`
 * steps a state from deadline to deadline, and `table` builds on it to reach a first turn with
 * chosen hands; `play` and `doubt` then act on that state. States are passed on as values, so one
 * beginning can serve several branches of a test.
 */
import { describe, expect, it } from 'vitest'
import { CHANCES, HAND, phase } from '../../../protocol/games/liar'
import type { Card } from '../../../protocol/status'
import type { Moment } from '../game'
import { playOut } from '../../../tests/unit/playout'
import { liar } from '.'
import { suspicion } from './robot'
import { type Liar, living } from './state'

/**
 * Time runs at full pace here, 1000 milliseconds to a second. A test passes its own `random` where
 * the result of a draw matters.
 */
const at = (now: number, random = Math.random): Moment => ({ now, after: (seconds) => now + seconds * 1000, random, options: {} })

/**
 * Each step ticks exactly when the current phase ends. A status that is never reached would
 * recurse without end.
 */
function until(state: Liar, status: number): Liar {
  return state.status === status ? state : until(liar.tick(state, at(state.until)), status)
}

/** A first turn, seat 0's, with these hands; the lucky card is K. */
function table(...hands: Card[][]): Liar {
  // The real start and deal run first so that times, round and plays are set; then the drawn luck,
  // turn and hands are replaced.
  const begun = until(liar.start({ seats: [...hands.keys()] }, at(0)), phase.turns)
  return { ...begun, luck: 'K', turn: 0, hands: { ...hands } }
}
const play = (state: Liar, seat: number, ...cards: string[]) =>
  liar.act(state, seat, { name: 'produce', given: { cards: cards.join() } }, at(state.since))
const doubt = (state: Liar, seat: number) => liar.act(state, seat, { name: 'question', given: {} }, at(state.since))
const lasts = ({ since, until: end }: Liar) => (end - since) / 1000
/**
 * At 99 seconds the first turn has run out, so the tick plays for seat 0.
 */
const timeOut = (hand: Card[]) => liar.tick(table(hand, ['K']), at(99_000)).plays

it('deals five cards to everybody who is still at the table, by one lucky card for each round', () => {
  const begun = liar.start({ seats: [0, 1, 3] }, at(0))
  expect(begun).toMatchObject({ status: phase.luck, round: 1 })
  // Seat 1 is put out before the deal, which passes it over. Its key stays in `hands` with no
  // cards, hence the 0 in the middle.
  const next = until({ ...begun, out: [1] }, phase.turns)
  expect(Object.values(next.hands).map(({ length }) => length)).toEqual([HAND, 0, HAND])
  expect([0, 3]).toContain(next.turn)
})

describe('a turn', () => {
  it('is for one to three own cards, and passes on to the next one who holds any', () => {
    const begun = table(['K', 'K', 'A', 'Q', 'Joker'], [], ['A'])
    // Each case breaks one rule. Four cards that are all held fail by number alone, three K fail
    // because two are held, and "constructor" is a name that plain objects inherit, so a careless
    // lookup would find it.
    for (const [seat, cards, says] of [
      [1, ['K'], '还没轮到你'],
      [0, [], '请至少选择一张牌'],
      [0, ['K', 'K', 'A', 'Q'], '最多只能选择 3 张牌'],
      [0, ['K', 'K', 'K'], '你没有这张牌'],
      [0, ['constructor'], '你没有这张牌'],
    ] as const) {
      expect(() => play(begun, seat, ...cards)).toThrow(says)
    }
    expect(() => doubt(begun, 0)).toThrow('还没有人出牌')
    // One of the two K leaves the hand, not both. Seat 1 holds nothing and is skipped, and the Q
    // is announced as a K, because a play is told as what it claims to be.
    const played = play(begun, 0, 'K', 'Q')
    expect(played).toMatchObject({ turn: 2, hands: { 0: ['K', 'A', 'Joker'] } })
    expect(played.lines!.at(-1)!.content).toBe('1号打出2张K')
  })

  it('leaves nothing but to doubt when nobody else holds cards', () => {
    // Seat 0 gives away its last card, so holding finds seat 1 alone and mayPlay is false. When
    // time runs out the doubt is made for seat 1, who loses it because the K was honest.
    const last = play(table(['K'], ['A', 'A']), 0, 'K')
    expect(() => play(last, 1, 'A')).toThrow('只能质疑')
    expect(liar.tick(last, at(last.until))).toMatchObject({ status: phase.challenge, challenge: { by: 1, loser: 1 } })
  })

  it('that runs out plays one card, an honest one if there is any', () => {
    // The Joker counts as lucky and comes before the K in the hand, so it is the one played.
    // Without a lucky card the first card goes.
    expect(timeOut(['A', 'Joker', 'K'])).toEqual([{ seat: 0, cards: ['Joker'] }])
    expect(timeOut(['A', 'Q'])).toEqual([{ seat: 0, cards: ['A'] }])
  })

  it('is short for whoever let the last two pass, until they play again', () => {
    const begun = table(['K', 'K', 'K', 'K'], ['A', 'A', 'A', 'A'])
    // Seat 1 plays after each lapse to bring the turn back to seat 0. Four cards each are enough
    // that neither hand runs empty, which would change whose turn it is.
    const passed = (state: Liar) => play(liar.tick(state, at(state.until)), 1, 'A')
    const [once, twice] = [passed(begun), passed(passed(begun))]
    const back = play(play(twice, 0, 'K'), 1, 'A')
    // The first lapse still leaves 15 seconds and the second cuts the turn to 6. Once seat 0 has
    // played a card itself, the next turn is 15 again.
    expect([begun, once, twice, back].map(lasts)).toEqual([15, 15, 6, 15])
  })
})

describe('a doubted play', () => {
  it.each([
    [['K', 'Joker'], 1, '2号质疑1号失败'],
    [['K', 'A'], 0, '2号质疑1号成功'],
  ] as const)('of %j sends seat %i to the luck challenge', (cards, loser, told) => {
    // Seat 1 doubts, so an honest play makes 1 the loser. A single A beside the K is enough to
    // make the whole play a lie, and then seat 0 loses. The lines count from one, so seat 1 is
    // told as 2号.
    const doubted = doubt(play(table(['K', 'A', 'Joker'], ['Q']), 0, ...cards), 1)
    expect(doubted).toMatchObject({ status: phase.challenge, challenge: { loser } })
    const judged = until(doubted, phase.verdict)
    expect(judged.lines!.at(-1)!.content).toBe(told)
  })

  it('costs the last of four chances for sure, and the game ends with the places in the order of leaving', () => {
    const begun = table(['A'], ['K'], ['K'])
    const luck = (shots: number, random: number) => {
      const doubted = doubt(play({ ...begun, shots: { 0: shots, 1: 0, 2: 0 } }, 0, 'A'), 1)
      // The chosen `random` has to go into the tick that leaves the verdict, because shoot draws
      // on entering the next phase.
      const shot = liar.tick(
        until(doubted, phase.verdict),
        at(0, () => random),
      )
      return until(shot, phase.outcome)
    }
    // One chance left gives 0.999 * 1, still below 1. With all four left, 0.26 * 4 = 1.04 misses
    // and 0.24 * 4 = 0.96 hits; a miss is counted as a shot too.
    expect(luck(CHANCES - 1, 0.999)).toMatchObject({ out: [0], shots: { 0: CHANCES } })
    expect(luck(0, 0.26)).toMatchObject({ out: [], shots: { 0: 1 } })
    expect(luck(0, 0.24)).toMatchObject({ out: [0] })

    // Seat 2 is written in as having left before seat 0, so the places run 1, 0, 2.
    const last = { ...luck(0, 0), out: [2, 0] }
    const { result, endings } = liar.outcome!(until(last, phase.over))
    expect([result, endings[1]!.place, endings[0]!.place, endings[2]!.place]).toEqual([1, 1, 2, 3])
  })
})

it('robots know a lie when there are more lucky cards than there can be', () => {
  const mine: Card[] = ['K', 'K', 'K', 'Joker', 'Joker']
  // Seat 1 has had five lucky cards, and the K it plays still counts among them. With the next Q
  // seat 0 claims four in all, more than can be left, so the chance of honesty is 0.
  const claimed = play(play(table(['A', 'A', 'Q', 'Q', 'K'], mine), 0, 'A', 'A', 'Q'), 1, 'K')
  const more = play(claimed, 0, 'Q')
  expect(suspicion(more, 1)).toBe(1)
  const honest = play(table(['K'], ['A', 'A', 'Q', 'Q', 'Q'], ['A']), 0, 'K')
  expect(suspicion(honest, 1)).toBeLessThan(0.5)
})

it('that is left to robots is over as soon as the last person is out, and no sooner', () => {
  const begun = table(['A'], ['K'], ['K'], ['K'])
  const shot = until(doubt(play(begun, 0, 'A'), 1), phase.verdict)
  const out = until(
    liar.tick(
      shot,
      at(0, () => 0),
    ),
    phase.outcome,
  )
  const after = (robots: number[]) => liar.tick(out, { ...at(out.until), robots })
  // Seat 3 is a person and still living, so the next round begins.
  expect(after([1, 2])).toMatchObject({ status: phase.luck, out: [0] })
  // Nobody waits for a game that people only watch.
  expect(after([0, 1, 2, 3])).toMatchObject({ status: phase.luck, out: [0] })
  const over = after([1, 2, 3])
  expect(over.status).toBe(phase.over)
  // Seat 0 stays first in `out`, and the robots left behind are placed after it until one is
  // living.
  expect([over.out[0], over.out.length, living(over).length]).toEqual([0, 3, 1])
  expect(over.lines!.filter(({ content }) => content.endsWith('获胜'))).toHaveLength(1)
})

it.each([2, 3, 4])('robots finish every game with %i players', (count) => {
  for (let time = 0; time < 20; time++) {
    const end = playOut(liar, [...Array(count).keys()], Math.random, (state) => {
      const cards = [...Object.values(state.hands), ...state.plays.map((one) => one.cards)].flat()
      // Between deal and outcome no card may vanish or double: hands and plays together make HAND
      // for each living seat. At the outcome settle may have put somebody out whose cards still
      // lie in `hands`, so the sum would no longer fit.
      if (state.status > phase.deal && state.status < phase.outcome) expect(cards.length).toBe(living(state).length * HAND)
    })
    expect(living(end)).toHaveLength(1)
  }
})

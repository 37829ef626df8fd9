/*
 * Puts robots into a hand-made town of six and checks what they whisper, choose and believe. The
 * helpers build a state for one phase and a memory of whispers or table talk, then ask the robot
 * of one seat for a single move. Nothing is carried over between calls, so a conversation goes on
 * by adding the robot's last answer to the next memory. Seats count from 0 while people say them
 * from 1, so “3号” is seat 2.
 */
import { describe, expect, it } from 'vitest'
import { ASSISTANT } from '../../../../protocol/people'
import type { Moment } from '../../game'
import { EVIL_SIDE, type Memory, type Whisper } from '../../whispers'
import { seatsNamed } from '../../opinions'
import { assistant } from '../../town/robots/assistant'
import { seatsChosen } from '../../town/answers'
import { suspicions } from '../../town/robots/mind'
import { doubt } from '../../town/robots/words'
import { STORYTELLER } from '../../town/town'
import type { ToldTown } from '../state'
import { robot } from '.'
import { storyteller } from '..'

const moment: Moment = { now: 100_000, after: (seconds) => 100_000 + seconds * 1000, random: Math.random, options: {} }
/** Seats 4 and 5 are evil. */
const roles = [15, 17, 13, 14, 3, 1]
/**
 * The town starts at time 0 while the robots are asked at 100,000, so 100 seconds have passed for
 * whatever waits. The status and round are then set directly, without playing up to them.
 */
function story(status: number, round: number): ToldTown {
  const begun = storyteller.start({ seats: [...roles.keys(), STORYTELLER] }, { ...moment, now: 0 })
  return { ...begun, status, round, players: Object.fromEntries(roles.map((role, seat) => [seat, { role, shown: role, hasVote: true }])) }
}
/**
 * Numbers the whispers in the order given, starting with 1, so the last argument is the latest
 * one.
 */
const heard = (...whispers: [from: number, to: number, text: string][]): Memory => ({
  whispers: whispers.map(([from, to, text], at): Whisper => ({ from, to, text, at: at + 1 })),
  lines: [],
})

// Numerals in Chinese count too, a seat named twice comes out once, bare digits are enough, and a
// text without numbers gives an empty list.
it.each([
  ['3号', [2]],
  ['就选三号和十一号吧', [2, 10]],
  ['12号，12号！', [11]],
  ['3 5', [2, 4]],
  ['晚安', []],
])('reads %s as seats %o', (text, seats) => {
  expect(seatsChosen(text)).toEqual(seats)
})

/**
 * What a seat whispers in the third round, at night, after this talk; undefined if the robot does
 * nothing.
 */
const answer = (seat: number, ...talk: [number, number, string][]) => robot(story(14000, 3), seat, moment, heard(...talk))?.given
const ask = (seat: number): [number, number, string] => [STORYTELLER, seat, '今晚选谁？']

describe('at night', () => {
  // Besides the seat and how many it must choose, the rows hold the seats that are allowed: the
  // evil ones spare each other, and the others never choose themselves.
  it.each([
    ['the demon one good player', 5, 1, [0, 1, 2, 3]],
    ['the poisoner one good player', 4, 1, [0, 1, 2, 3]],
    ['the seer two others', 0, 2, [1, 2, 3, 4, 5]],
    ['the monk one other', 1, 1, [0, 2, 3, 4, 5]],
  ])('chooses as %s', (_who, seat, count, among) => {
    // The choice is random, so a forbidden seat might stay hidden in a single try.
    for (let time = 0; time < 20; time++) {
      const { to, text } = answer(seat, ask(seat))!
      const chosen = seatsNamed(text!)
      expect([to, chosen.length]).toEqual([String(STORYTELLER), count])
      // Reads the other way round than usual: all chosen seats must be among the allowed ones, not
      // all allowed ones chosen.
      expect(among).toEqual(expect.arrayContaining(chosen))
    }
  })

  it('answers once, does as fellow evil ones wish, and has a word for whoever asks in vain', () => {
    // “2号” is seat 1, so the demon must follow the wish of seat 4 rather than its own taste.
    const wish: [number, number, string] = [4, EVIL_SIDE, '杀2号']
    expect(seatsNamed(answer(5, ask(5), wish)!.text!)).toEqual([1])
    // Seat 1 has already named somebody, so a further question mark draws neither a new choice nor
    // an excuse.
    expect(answer(1, ask(1), [1, STORYTELLER, '3号'], [STORYTELLER, 1, '好的？'])).toBeUndefined()
    // This role has nobody to choose, but a question still gets some reply. The statement below
    // isn't a question and gets none.
    expect(answer(2, ask(2))!.text).toBeTruthy()
    expect(answer(2, [STORYTELLER, 2, '有1对邪恶玩家坐在一起'])).toBeUndefined()
  })
})

// The answer about oneself is tried before the turn of the phase, so it is the same at night, by
// day and during a vote. At night it also keeps the question from being taken for a request to
// choose.
it.each([14000, 7000, 12000])('tells the storyteller who it is, and chooses nobody (phase %i)', (status) => {
  const asked = heard([STORYTELLER, 5, '你是什么身份？'])
  expect(robot(story(status, 3), 5, moment, asked)?.given).toEqual({ to: String(STORYTELLER), text: '我是小恶魔' })
})

/**
 * Uses the round as the time as well, so a plan from round 2 lies before the question of round 3.
 */
const whisper = (from: number, to: number, text: string, round: number): Whisper => ({ from, to, text, at: round, round })
/**
 * A random source that gives 0 each time makes the choice repeatable.
 */
const whispered = (seat: number, ...whispers: Whisper[]) =>
  robot(story(14000, 3), seat, { ...moment, random: () => 0 }, { whispers, lines: [] })?.given

describe('the evil side', () => {
  const asked = whisper(STORYTELLER, 5, '小恶魔，今晚要杀死谁？', 3)

  it('does by night what it agreed on by day, and poisons somebody else', () => {
    for (const plan of ['今晚盯住2号，怎么样？', '2号知道得太多了']) {
      // The plan names seat 1. The later whisper about poison names seat 2 and must not draw the
      // demon away from the plan.
      expect(seatsNamed(whispered(5, whisper(5, EVIL_SIDE, plan, 2), whisper(4, EVIL_SIDE, '我给3号下了毒', 3), asked)!.text!)).toEqual([1])
      // The poisoner reads the same plan the other way: whoever is to be killed anyway is not
      // worth the poison.
      expect(
        seatsNamed(whispered(4, whisper(5, EVIL_SIDE, plan, 2), whisper(STORYTELLER, 4, '投毒者，今晚要给谁下毒？', 3))!.text!),
      ).not.toContain(1)
    }
  })

  it('says whom it killed, also when somebody asks for another one too late', () => {
    const done = [asked, whisper(5, STORYTELLER, '就3号吧', 3)]
    const report = whispered(5, ...done)!
    // “就3号吧” chose seat 2, and the report to the evil side must name that same seat.
    expect([report.to, seatsNamed(report.text!)]).toEqual([String(EVIL_SIDE), [2]])
    const told = [...done, whisper(5, EVIL_SIDE, report.text!, 3)]
    // With its own report in memory the robot stays silent, so it doesn't repeat itself.
    expect(whispered(5, ...told)).toBeUndefined()
    // The wish for seat 0 comes after the choice, so the answer still names seat 2.
    expect(seatsNamed(whispered(5, ...told, whisper(4, EVIL_SIDE, '杀1号', 3))!.text!)).toEqual([2])
  })
})

it('answers everybody who whispers to it by day', () => {
  const talk: [number, number, string][] = [
    [0, 2, '你是谁？'],
    [1, 2, '在吗'],
  ]
  const first = robot(story(7000, 2), 2, moment, heard(...talk))!.given
  // The first answer goes back into the memory, which leaves the other whisperer as the one still
  // waiting.
  const second = robot(story(7000, 2), 2, moment, heard(...talk, [2, Number(first.to), first.text!]))!.given
  // Sorted, because it doesn't matter who is answered first.
  expect([first.to, second.to].sort()).toEqual(['0', '1'])
  expect(first.text).toContain('厨师')
})

it('believes the storyteller, and knows its own', () => {
  const state = story(7000, 2)
  // How much one seat suspects another after this talk; the tests compare it with the value
  // without any talk.
  const about = (seat: number, other: number, ...talk: [number, number, string][]) => suspicions(state, seat, heard(...talk)).get(other)!
  const plain = about(0, 3)
  expect(about(0, 3, [STORYTELLER, 0, '4号和5号当中有恶魔'])).toBeGreaterThan(plain)
  expect(about(0, 3, [STORYTELLER, 0, '4号和5号当中没有恶魔'])).toBeLessThan(plain)
  // A bare “有” or “没有” names nobody. It gets its meaning from the seats in the question before it.
  const asked: [number, number, string] = [0, STORYTELLER, '查4号和5号']
  expect(about(0, 3, asked, [STORYTELLER, 0, '有'])).toBeGreaterThan(plain)
  expect(about(0, 3, asked, [STORYTELLER, 0, '没有'])).toBeLessThan(plain)
  // The same kind of news whispered by a player instead of the storyteller changes nothing.
  expect(about(0, 3, [2, 0, '4号是恶魔'])).toBe(plain)
  // Seat 5 is evil itself and has no doubts about its fellow in seat 4.
  expect(about(5, 4)).toBe(0)
})

/** What was said to the whole table. */
const said = (...words: [seat: number, content: string][]): Memory => ({
  whispers: [],
  lines: words.map(([publicSeqId, content], mId) => ({ mType: 11, mId, mRound: 2, since: 0, publicSeqId, content })),
})

it('listens to what people say at the table, as far as it trusts them', () => {
  // The seed decides on the tempers: this one reasons.
  const state = { ...story(7000, 2), seed: 0.4 }
  const about = (seat: number, other: number, ...words: [number, string][]) => suspicions(state, seat, said(...words)).get(other)!
  const plain = about(0, 4)
  // Seat 0 holds this very role, so whoever else claims it looks worse. A claim that nobody
  // disputes, as in the next check, moves nothing.
  expect(about(0, 4, [4, '我是占卜师'])).toBeGreaterThan(plain)
  expect(about(0, 4, [4, '我是镇长'])).toBe(plain)
  expect(about(0, 4, [4, '我是镇长'], [3, '我是镇长'])).toBeGreaterThan(plain)
  expect(about(0, 4, [2, '我是调查员。4号和5号当中有一位投毒者'])).toBeGreaterThan(plain)
  // The news says that seat 2 or 3 is the cook. If seat 2 then claims to be the cook, the news
  // fits and seat 4 looks better; if both claim something else, it looks worse.
  const news: [number, string] = [4, '我是洗衣妇。3号和4号当中有一位厨师']
  expect(about(0, 4, news, [2, '我是厨师'], [3, '我是共情者'])).toBeLessThan(plain)
  expect(about(0, 4, news, [2, '我是士兵'], [3, '我是共情者'])).toBeGreaterThan(plain)
})

it('gives only reasons that are true', () => {
  const state = story(7000, 2)
  // Joins 60 random doubts of seat 0 about seat 4, so that a reason that can come up has plenty of
  // chances to do so.
  const doubts = (memory: Memory) => Array.from({ length: 60 }, () => doubt(state, 0, 4, memory, Math.random)).join()
  expect(doubts(said())).toContain('公聊里还找不到5号的身份')
  const known = doubts(said([4, '我是镇长'], [2, '我是镇长']))
  expect(known).toContain('5号和3号都说自己是镇长')
  // Seat 4 has now spoken and named a role, and seat 0 is no mayor itself, so these three reasons
  // would be false.
  expect(known).not.toMatch(/还找不到|太安静|我才是/)
  expect(doubts(said([4, '我是占卜师']))).toContain('5号说自己是占卜师？我才是占卜师')
})

it('blames nobody for what it did itself, nor for news that their role never gets', () => {
  const state = story(7000, 6)
  // Seats 0 and 4 both raised their hands against seat 3, who was executed in that round.
  const vote = { beVoteSeqId: 3, list: { voteTrue: [0, 4], voteFalse: [] } }
  const executed = {
    ...state,
    players: { ...state.players, 3: { ...state.players[3]!, died: 4, executed: 4 } },
    votes: [{ round: 4, voteData: [vote] }],
  } as unknown as ToldTown
  const doubts = (seat: number) => Array.from({ length: 60 }, () => doubt(executed, seat, 4, said([4, '我是管家']), Math.random)).join()
  // Seat 0 voted the same way and can't hold that against seat 4. Seat 1, in the next check, kept
  // out of that vote and may.
  expect(doubts(0)).not.toMatch(/投过4号|喊着投|也举了手|天天有消息/)
  expect(doubts(1)).toMatch(/投过4号|喊着投|也举了手/)
})

const asks = (text: string, ...more: [number, number, string][]) =>
  robot(story(7000, 2), ASSISTANT, moment, heard([1, ASSISTANT, text], ...more))?.given

it('the assistant answers each once, about the rules and the asker’s own card', () => {
  expect(asks('我的能力是什么')).toMatchObject({ to: '1', text: expect.stringContaining('僧侣') })
  expect(asks('圣徒会怎样')!.text).toContain('被处决')
  expect(asks('怎么投票')!.text).toContain('一半')
  // Any whisper back to the asker after the question counts as the answer, even one that says
  // nothing.
  expect(asks('怎么投票', [ASSISTANT, 1, '……'])).toBeUndefined()
  // Where nobody tells the story, nobody asks for seats in a chat.
  expect(assistant(story(7000, 2), heard([1, ASSISTANT, '夜里做什么']), true)?.given?.text).toContain('这里没有说书人')
})

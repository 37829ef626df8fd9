/*
 * Checks the game through its public steps: start, act, tick, view and voice. Most tests build a
 * town with known roles at the beginning of a phase through game, send it moves through play, and
 * compare the state or what a given seat sees of it. Because a state is never changed in place,
 * several continuations can be tried from the same one. The tests near the end let robots play
 * whole games and check rules that must hold whatever the dice say.
 */
import { phase } from '../../../protocol/games/quick'
import { describe, expect, it } from 'vitest'
import type { Moment } from '../game'
import { playOut } from '../../../tests/unit/playout'
import { EVIL_SIDE } from '../whispers'
import { bane } from '../town/insight'
import { isTrue } from '../town/news'
import { victimsIn } from '../town/robots/plans'
import { suspicions } from '../town/robots/mind'
import {
  BUTLER,
  CHEF,
  DRUNK,
  EMPATH,
  HUNTER,
  IMP,
  MONK,
  POISONER,
  RECLUSE,
  SAINT,
  SCARLET,
  SEER,
  SOLDIER,
  SPY,
  VIRGIN,
} from '../town/roles'
import { learns } from '../town/rulebook'
import { isAlive, isSober, type Player, seatsOf } from '../town/town'
import { enter, quick } from '.'
import type { Quick } from './state'

/**
 * Time is in milliseconds and phases last seconds, hence the factor: 15 seconds from 0 is 15_000.
 */
const at = (now: number): Moment => ({ now, after: (seconds) => now + seconds * 1000, random: Math.random, options: {} })

/** A game where seat after seat holds these roles, at the beginning of a phase. */
function game(
  roles: number[],
  status: number,
  round = status === phase.deeds ? 2 : 1,
  change: Record<number, Partial<Player>> = {},
  isOpen = false,
): Quick {
  // Starts a real game for the fields that don't matter here, then puts its own players over it,
  // so nothing depends on how the cards are dealt.
  const begun = quick.start({ seats: [...roles.keys()] }, at(0))
  // The change for a seat is spread last and wins over the defaults, for instance to make somebody
  // dead, poisoned or spent.
  const players = Object.fromEntries(roles.map((role, seat) => [seat, { role, shown: role, hasVote: true, ...change[seat] }]))
  // Entering runs the enter step of the phase, and night and morning both raise the round: deeds
  // given round 2 is played in round 3, and morning given round 1 in round 2.
  return enter({ ...begun, isOpen, players, status: status === phase.deeds ? phase.executing : begun.status, round }, status, at(0))
}

type Turn = [seat: number, name: string, given?: object, now?: number]
/**
 * Each turn acts on the state the one before returned. Values become text as in a request, so the
 * seats [0, 1] arrive as '0,1'.
 */
const play = (state: Quick, ...turns: Turn[]) =>
  turns.reduce(
    (next, [seat, name, given = {}, now = 60_000]) =>
      quick.act(
        next,
        seat,
        { name, given: Object.fromEntries(Object.entries(given).map(([key, value]) => [key, String(value)])) },
        at(now),
      ),
    state,
  )
const seenBy = (state: Quick, seat: number) => quick.view(state, seat, at(0))
const skillOf = (state: Quick, seat: number) => (seenBy(state, seat).game as { skill?: object }).skill
const pick = (seat: number, ...seats: number[]): Turn => [seat, 'dravelskill', { ySeqId: seats }, 1000]

/**
 * Seats 0 to 5 in this order. Imp, poisoner and monk act in the first half of the night, seer and
 * empath learn in the second, and the saint sleeps through both.
 */
const six = [IMP, POISONER, SEER, MONK, EMPATH, SAINT]

it('goes from the cards through the first night and day by itself', () => {
  let state = quick.start({ seats: [0, 1, 2, 3, 4] }, at(0))
  const seen = [state.status]
  // Ticks at the very end of each phase with no moves between, so only the timers drive the game.
  while (state.status !== phase.deeds) {
    state = quick.tick(state, at(state.until))
    // Notes changes only: the five speeches and the two parts of the discussion each show up once.
    if (state.status !== seen.at(-1)) seen.push(state.status)
  }
  expect(seen).toEqual([
    phase.grabbing,
    phase.roles,
    phase.dusk,
    phase.firstDeeds,
    phase.firstNews,
    phase.morning,
    phase.speeches,
    phase.discussion,
    phase.executing,
    phase.deeds,
  ])
  // The round goes up at dusk, in the morning and at the second nightfall: 1, 2, 3.
  expect(state.round).toBe(3)
})

it('ends also where nobody ever does anything: a demon whose player is away kills all the same', () => {
  let state = quick.start({ seats: [0, 1, 2, 3, 4, 5, 6, 7] }, at(0))
  // The limit turns a game that never ends into a failed expectation instead of a test that hangs.
  for (let steps = 0; steps < 500 && state.status !== phase.over; steps++) state = quick.tick(state, at(state.until))
  expect(state.status).toBe(phase.over)
})

describe('a role that was bought', () => {
  it('goes to its buyer, once, and leaves a town that fits', () => {
    const offered = quick.start({ seats: [0, 1, 2, 3, 4] }, at(0))
    const bought = play(offered, [3, 'grab', { roleId: IMP }])
    expect(quick.price!(offered, 3, { name: 'grab', given: { roleId: String(IMP) } })).toEqual({ coins: 60 })
    // This role is still to be had; it is the buyer's earlier purchase that is refused, as grab
    // checks that first.
    expect(() => play(bought, [3, 'grab', { roleId: offered.offers[1] }])).toThrow('不可抢多个角色')
    expect(() => play(bought, [2, 'grab', { roleId: IMP }])).toThrow('这个角色已经被抢走了')
    expect(() => play(bought, [2, 'grab', { roleId: DRUNK }])).toThrow('这个角色已经被抢走了')
    // A tick ends the phase even though its 10 seconds haven't passed, which is what deals the
    // cards. Other tests here move on in the same way.
    const dealt = quick.tick(bought, at(0))
    expect(dealt.players[3]!.role).toBe(IMP)
    // Five different roles for five players: the bought one isn't dealt a second time.
    expect(new Set(Object.values(dealt.players).map(({ role }) => role)).size).toBe(5)
  })
})

describe('at night', () => {
  it('those who do something choose first, then those who learn something', () => {
    const deeds = game(six, phase.deeds)
    expect(seatsOf(deeds).filter((seat) => skillOf(deeds, seat))).toEqual([0, 1, 3])
    // The monk guards the very seat the imp attacks. The poisoner picks the empath, so the monk is
    // sober and his guard holds.
    const news = quick.tick(play(deeds, pick(0, 5), pick(1, 4), pick(3, 5)), at(9000))
    expect(seatsOf(news).filter((seat) => skillOf(news, seat))).toEqual([2, 4])
    expect(isAlive(news.players[5]!)).toBe(true)
  })

  it('what somebody thought of counts when the time is up', () => {
    // The imp only considers seat 4 and never confirms. Leaving deeds counts the seats of a choice
    // whether it is final or not, so the empath dies, in round 3.
    const state = quick.tick(play(game(six, phase.deeds), [0, 'dravelpreskill', { ySeqId: 4 }]), at(25_000))
    expect(state.players[4]!.died).toBe(3)
    // The same for news: the seer's two seats are complete when time runs out, so the answer is
    // sent on leaving the phase. Seats count from 0 and their names from 1, so seats 0 and 1 are
    // 1号 and 2号.
    const morning = quick.tick(play(state, [2, 'dravelpreskill', { ySeqId: '0,1' }]), at(50_000))
    expect(morning.lines).toContainEqual({ mType: 1, content: '1号和2号当中有恶魔', to: [2] })
  })

  it('tells whoever chose, and nobody else', () => {
    const news = quick.tick(play(game(six, phase.deeds), pick(0, 4)), at(25_000))
    const told = play(news, pick(2, 0, 1))
    expect(told.reply).toEqual({ result: '1号和2号当中有恶魔' })
    expect(told.lines!.at(-1)).toMatchObject({ content: '1号和2号当中有恶魔', to: [2] })
    expect(skillOf(told, 2)).toMatchObject({ seats: [0, 1], used: 1, told: '1号和2号当中有恶魔' })
    // Seat -1 is somebody watching without a seat, who must not read the news either.
    expect(JSON.stringify([0, 1, 3, 4, 5, -1].map((seat) => seenBy(told, seat)))).not.toContain('当中有恶魔')
  })

  it.each([
    ['the saint choose', pick(5, 1), '现在不能使用技能'],
    ['the monk guard himself', pick(3, 3), '不能选择这名玩家'],
    ['anybody choose two in place of one', pick(0, 1, 2), '不能选择这名玩家'],
    ['anybody choose nobody', pick(0), '选择人数不足'],
    ['a seat that is none', pick(0, 9), '不能选择这名玩家'],
  ])('never lets %s', (_what, turn, reason) => {
    // The saint has nothing to pick, the monk's own seat isn't among his choices, and the imp must
    // name exactly one existing seat.
    expect(() => play(game(six, phase.deeds), turn)).toThrow(reason)
    // A first choice is final, so the second one is refused even though its seat would be allowed.
    expect(() => play(game(six, phase.deeds), pick(0, 1), pick(0, 2))).toThrow('已经发动过技能啦')
  })

  it('the evil side sees its plans, and nobody else hears of them', () => {
    const state = play(game(six, phase.deeds), [0, 'dravelpreskill', { ySeqId: 4 }], pick(1, 5))
    // The imp has only considered seat 4, so the poisoner sees it as a plan while the kill itself
    // stays empty.
    expect(seenBy(state, 1).game.statusData).toMatchObject({ shareDevilPreKillSeqId: 4, shareDevilKillSeqId: '' })
    expect(seenBy(state, 0).seats![5]).toMatchObject({ isPoisoning: 1 })
    const good = [2, 3, 4, 5, -1].map((seat) => seenBy(state, seat))
    for (const { game: told, seats } of good) {
      expect(told.statusData).toMatchObject({ shareDevilPreKillSeqId: '', shareDevilKillSeqId: '' })
      expect(JSON.stringify(seats)).not.toContain('isPoisoning')
      // One role at most, their own: no good seat may find a second one in its view.
      expect(Object.values(seats!).filter(({ selfRole }) => selfRole).length).toBeLessThan(2)
    }
    // At night the evil side can talk in a place of its own, while a good player is in the common
    // one and silent.
    expect([0, 2].map((seat) => quick.voice!(state, seat))).toMatchObject([
      { place: 1, speaks: true },
      { place: 0, speaks: false },
    ])
  })

  it('a death is found in the morning', () => {
    const night = quick.tick(play(game(six, phase.deeds), pick(0, 4)), at(25_000))
    expect(night.players[4]!.died).toBe(3)
    // The state knows of the death already in the second half of the night, but the view keeps it
    // back until morning; otherwise the living would learn it too early.
    expect(seenBy(night, 2)).toMatchObject({ game: { statusData: { roundNightDieSeqId: '' } }, seats: { 4: { isDie: 0 } } })
    const morning = quick.tick(night, at(50_000))
    expect(seenBy(morning, 2)).toMatchObject({ game: { statusData: { roundNightDieSeqId: 4 } }, seats: { 4: { isDie: 1 } } })
    expect(morning.line).not.toContain(4)
  })
})

/** The free discussion of the first day, with its nominations open. */
const discussionOf = (roles: number[], change: Record<number, Partial<Player>> = {}) => game(roles, phase.discussion, 2, change, true)
const accuse = (from: number, to: number): Turn => [from, 'dravelnomination', { ySeqId: to }]
const hand = (seat: number, to: number, vote = 1): Turn => [seat, 'dravelvote', { ySeqId: to, vote }]

const shoot = (to: number): Turn => [0, 'dravelkill', { ySeqId: to }]

describe('by day', () => {
  it('everybody alive speaks in turn, and passes the word on', () => {
    const day = game(six, phase.morning, 1, { 1: { died: 1 } })
    const speeches = quick.tick(day, at(7000))
    // Round 2 with five alive starts at the third of them: 2 % 5 = 2. Seat 1 is dead and is left
    // out.
    expect(speeches.line).toEqual([3, 4, 5, 0, 2])
    expect(() => play(speeches, [4, 'dravelvover'])).toThrow('还没轮到你发言')
    const done = play(speeches, ...speeches.line.map((seat): Turn => [seat, 'dravelvover']))
    expect([done.status, done.line]).toEqual([phase.discussion, []])
  })

  it('opens nominations after a fifth of the free discussion', () => {
    const discussion = game(six, phase.discussion, 2)
    expect([discussion.until, seenBy(discussion, 2).game.statusData]).toMatchObject([15_000, { mayNominate: 0 }])
    expect(() => play(discussion, accuse(2, 0))).toThrow('不是提名阶段')
    const open = quick.tick(discussion, at(15_000))
    // The phase stays the same and is entered anew: 15 seconds closed, then 60 open, so it ends at
    // 75_000.
    expect([open.status, open.until, seenBy(open, 2).game.statusData]).toMatchObject([phase.discussion, 75_000, { mayNominate: 1 }])
    expect(quick.tick(open, at(75_000)).status).toBe(phase.executing)
  })

  it('nominates, hears both, votes, goes on speaking, and executes', () => {
    const voting = play(discussionOf(six), accuse(2, 0), [2, 'dravelvover'], [0, 'dravelvover'])
    expect(voting.status).toBe(phase.voting)
    // Seats 3, 4 and 5 vote for and the others against. Three of six are enough, and the sixth
    // vote closes the voting without a tick.
    const discussion = play(voting, ...[0, 1, 2, 3, 4, 5].map((seat) => hand(seat, 0, Number(seat > 2))))
    expect([discussion.status, seenBy(discussion, 1).game.statusData]).toMatchObject([phase.lastDiscussion, { roundPkData: [0] }])
    const executed = quick.tick(discussion, at(0))
    expect(seenBy(executed, 1).game.statusData).toMatchObject({ roundExecutionSeqId: 0 })
    // The demon is dead and nobody here can follow him. The winner is looked for on leaving the
    // execution, hence the second tick.
    expect(quick.tick(executed, at(0))).toMatchObject({ status: phase.over, result: 2 })
  })

  it('a townsfolk who names the virgin is executed at once, but only the first time and never while she is poisoned', () => {
    const cards = [VIRGIN, CHEF, IMP, SAINT, SOLDIER, EMPATH]
    const named = play(discussionOf(cards), accuse(1, 0))
    expect(named).toMatchObject({ status: phase.executing, players: { 1: { died: 2, executed: 2 } } })
    expect(named.lines!.at(-1)!.content).toMatch(/直接被处决$/)
    // Both are proven by the execution, the virgin and the one who named her, so a robot has no
    // suspicion left for either.
    for (const proven of [0, 1]) expect(suspicions(named, 5, { lines: [], whispers: [] }).get(proven) ?? 0).toBe(0)
    expect(quick.tick(named, at(0)).status).toBe(phase.deeds)
    // The saint is no townsfolk, so naming the virgin leads to an ordinary accusation.
    expect(play(discussionOf(cards), accuse(3, 0)).status).not.toBe(phase.executing)
    expect(play(discussionOf(cards, { 0: { spent: true } }), accuse(1, 0)).status).not.toBe(phase.executing)
    // Poison from round 1, the night before, still works in round 2, the day after.
    expect(play(discussionOf(cards, { 0: { poisoned: 1 } }), accuse(1, 0)).status).not.toBe(phase.executing)
  })

  it('the hunter shoots once; the scarlet woman may take over', () => {
    // Nominations aren't open yet: shooting needs only the discussion.
    const discussion = game([HUNTER, IMP, SCARLET, CHEF, SAINT, EMPATH], phase.discussion, 2)
    expect(skillOf(discussion, 0)).toMatchObject({ used: 0 })
    const missed = play(discussion, shoot(3))
    expect(missed).toMatchObject({ status: phase.discussion, reply: { killType: 1 } })
    expect([skillOf(missed, 0), skillOf(missed, 3)]).toMatchObject([{ used: 1, told: '没有射中4号' }, undefined])
    expect(() => play({ ...discussion, status: phase.lastDiscussion }, shoot(1))).toThrow('现在不能放箭')
    // The first arrow is gone even though it missed.
    expect(() => play(discussion, shoot(3), shoot(1))).toThrow('现在不能放箭')
    expect(() => play(discussion, [3, 'dravelkill', { ySeqId: 1 }])).toThrow('现在不能放箭')
    // The scarlet woman becomes the imp before a winner is looked for, so the discussion simply
    // continues. In the next line there is no heir and the same shot ends the game.
    expect(play(discussion, shoot(1))).toMatchObject({ status: phase.discussion, players: { 1: { died: 2 }, 2: { role: IMP } } })
    expect(play(game([HUNTER, IMP, POISONER, CHEF, SAINT], phase.discussion, 2), shoot(1))).toMatchObject({ status: phase.over, result: 2 })
  })

  it('a butler votes after his master alone', () => {
    const day = discussionOf([BUTLER, IMP, POISONER, CHEF, SAINT, EMPATH], { 0: { master: 3 } })
    const voting = play(day, accuse(3, 1), [3, 'dravelvover'], [1, 'dravelvover'])
    expect(() => play(voting, hand(0, 1))).toThrow('你的主人4号投票后，你才可以投票')
    // A butler may vote against without waiting for his master; the voting stays open as the
    // others haven't voted.
    expect(play(voting, hand(0, 1, 0)).status).toBe(phase.voting)
    // Voters are listed in the order they raised their hands, so the master comes first.
    expect(play(voting, hand(3, 1), hand(0, 1)).votes[0]!.voteData[0]!.list.voteTrue).toEqual([3, 0])
  })
})

it.each([4, 5, 6, 7, 8, 9, 10, 11, 12])('robots play whole games with %i players by the cards', { timeout: 60_000 }, (count) => {
  for (let time = 0; time < 5; time++) {
    const end = playOut(quick, [...Array(count).keys()], Math.random, (state) => {
      if (state.status === phase.morning) {
        // In the morning the round has already gone up, so whoever died in the night carries the
        // round before.
        const dead = seatsOf(state).find((seat) => state.players[seat]!.died === state.round - 1)
        const { role, guarded } = (dead !== undefined && state.players[dead]) || {}
        // Sets the round back, so that isSober judges the night of the death and not the day after
        // it.
        const night = { ...state, round: state.round - 1 }
        // A soldier can die at night only when poison or drink has taken his protection away.
        if (role === SOLDIER) expect(isSober(night, dead!)).toBe(false)
        expect(guarded).not.toBe(night.round)
      }
      if (state.status !== phase.firstNews && state.status !== phase.news) return
      // These two make honest news false, and so does whom the seer takes for a demon.
      if (seatsOf(state).some((seat) => [RECLUSE, SPY].includes(state.players[seat]!.role))) return
      for (const [key, { seats, told }] of Object.entries(state.choices)) {
        const seat = Number(key)
        // Honest news is expected only from a sober player who didn't ask about their bane; in
        // other cases there is nothing to check.
        const news = told && isSober(state, seat) && !seats.includes(bane(state, seat)!) && learns(state, seat, seats)
        // The text stands in both lists so that a failure shows which news was false.
        if (news) expect([told, isTrue(news, state)]).toEqual([told, true])
      }
    })
    expect([1, 2]).toContain(end.result)
  }
})

it('evil robots kill whom they spoke of', () => {
  const [planned, chosen] = [new Map<string, number>(), new Map<string, number>()]
  for (let game = 0; game < 4; game++) {
    let round = 0
    // Notes the round for listen as well, which gets only the spoken text and no state.
    const watch = ({ status, choices, players, ...state }: Quick) => {
      round = state.round
      const demon = seatsOf({ players } as Quick).find((seat) => players[seat]!.role === IMP)
      const choice = choices[demon!]
      // Only a final choice in deeds counts; a plan may still change until then.
      if (status === phase.deeds && choice?.isFinal) chosen.set(`${game} ${round}`, choice.seats[0]!)
    }
    const listen = (_seat: number, text: string, to?: number) => {
      const [victim] = to === EVIL_SIDE ? victimsIn(text) : []
      // A later plan of the same night replaces the earlier one, so the last word given is
      // compared.
      if (victim !== undefined) planned.set(`${game} ${round}`, victim)
    }
    playOut(quick, [...Array(8).keys()], Math.random, watch, listen)
  }
  // Without a single plan the loop below would pass having checked nothing.
  expect(planned.size).toBeGreaterThan(0)
  // A night without a recorded choice passes, as there is nothing to compare. The key stands in
  // both lists to show game and round on failure.
  for (const [night, victim] of planned) expect([night, chosen.get(night) ?? victim]).toEqual([night, victim])
})

const heard = (state: Quick) => [0, 2, 3].map((seat) => quick.voice!(state, seat).speaks)
it('hears the accused before the vote, and nobody else while hands go up', () => {
  const accused = play(discussionOf(six), accuse(2, 0))
  expect(heard(accused)).toEqual([false, true, false])
  const defended = play(accused, [2, 'dravelvover'])
  expect(defended.status).toBe(phase.defending)
  // Seat 0 has passed the word and the vote is on, yet the accused is still the one who is heard.
  expect(heard(play(defended, [0, 'dravelvover']))).toEqual([true, false, false])
})

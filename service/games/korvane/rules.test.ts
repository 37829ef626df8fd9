/*
 * Plays whole Korvane games through the public game object and checks rules, views, prices and
 * endings. The helpers form a chain: dealt fixes the cards, act sends one request, until lets time
 * run to a phase, and send, lay and succeed combine these into votes and missions. Time is passed
 * in with each call, so nothing really waits. Many tests branch several times from one shared
 * state, which works only as long as the game returns new states and leaves the given one
 * untouched.
 */
import { describe, expect, it } from 'vitest'
import {
  ASSASSIN,
  BOSS,
  ENCHANTRESS,
  EVIL_LANCELOT,
  EVIL_WON,
  GOOD_LANCELOT,
  GOOD_WON,
  hint,
  KNIGHT,
  LONER,
  phase,
  reason,
  roles,
  SEER,
  SERVANT,
} from '../../../protocol/games/korvane'
import { AFTERWARDS } from '../../../protocol/status'
import type { Moment } from '../game'
import { enter, korvane } from '.'
import { lineUp } from './rulebook'
import { isEvil, knownEvil, type Korvane, mission, proposal, teamSize } from './state'

const game = korvane({ talk: 'turns' })
/**
 * Builds a moment from seconds, while the game counts in milliseconds: at(5).after(30) is 35000.
 * The constant random makes each draw repeatable.
 */
const at = (seconds: number): Moment => ({ now: seconds * 1000, after: (more) => (seconds + more) * 1000, random: () => 0.5, options: {} })

/** A game in which seat after seat holds these roles, and seat 0 is the first captain. */
function dealt(cards: number[]): Korvane {
  // Starts a real game for a complete state, then replaces what the deal decided. The fields line
  // and roles have to describe the same cards, and entering phase.team afterwards sets that phase
  // up with them. With a BOSS among the cards the last seat holds the goddess; otherwise nobody
  // does.
  const begun = game.start({ seats: [...cards.keys()] }, at(0))
  return enter(
    { ...begun, line: cards, roles: { ...cards }, captain: 0, goddess: cards.includes(BOSS) ? [cards.length - 1] : [] },
    phase.team,
    at(0),
  )
}
/**
 * Seat numbers in the tests below rest on this order: seats 0 to 2 are good, 3 is the assassin and
 * 4 the enchantress. In seven the evil seats are 4, 5 and 6.
 */
const five = [SEER, KNIGHT, SERVANT, ASSASSIN, ENCHANTRESS]
const seven = [SEER, KNIGHT, SERVANT, SERVANT, ASSASSIN, ENCHANTRESS, BOSS]

/**
 * Values become strings, as a request would carry them: the team [0, 1] is sent as '0,1'. The
 * moment defaults to one second whatever phase the state is in, so tests about deadlines have to
 * pass their own.
 */
const act = (state: Korvane, seat: number, name: string, given: Record<string, unknown> = {}, moment = at(1)) =>
  game.act(state, seat, { name, given: Object.fromEntries(Object.entries(given).map(([key, value]) => [key, String(value)])) }, moment)
/**
 * Ticks exactly at the deadline, as if nobody had done anything until then.
 */
const wait = (state: Korvane) => game.tick(state, at(state.until / 1000))
/**
 * Returns the state as it is when it already stands in the wanted phase. To reach the next
 * occurrence of a phase, the game has to leave the current one first. A phase that never comes
 * would recurse without end.
 */
const until = (state: Korvane, status: number): Korvane => (state.status === status ? state : until(wait(state), status))

/** The captain proposes, everybody speaks, all vote. */
function send(state: Korvane, team: number[], against: number[] = []): Korvane {
  // The captain is read from the state passed in, not from the one that until returns. Callers
  // therefore hand over a state whose captain is already the one to propose, usually one in
  // phase.team.
  const voting = until(act(until(state, phase.team), state.captain, 'tmsubmit', { seqIds: team }), phase.vote)
  return voting.seats.reduce((now, seat) => act(now, seat, 'tmvote', { vote: against.includes(seat) ? 2 : 1 }), voting)
}
/**
 * Each team member lays a card, and 2 is the card against the mission. The result is the state
 * right after the last card, so callers move on with until.
 */
function lay(state: Korvane, ...fails: number[]): Korvane {
  const laying = until(state, phase.mission)
  return proposal(laying).team.reduce((now, seat) => act(now, seat, 'tkvote', { vote: fails.includes(seat) ? 2 : 1 }), laying)
}
/** The first seats are good ones, and their missions succeed. */
function succeed(before: Korvane, times = 1): Korvane {
  // Moving to phase.team before send matters twice: the captain is then the current one, and
  // teamSize belongs to the coming mission.
  const state = until(before, phase.team)
  const next = lay(send(state, state.seats.slice(0, teamSize(state))))
  return times > 1 ? succeed(next, times - 1) : next
}

describe('the cards', () => {
  // The second column is the host's choice, keyed by table size. Ten players have room for two
  // roles beside the two that always play, so '6,7' fits and '6' is one short. Falling back still
  // has to give the same number of traitors.
  it.each([
    [5, {}, 2],
    [6, {}, 2],
    [7, {}, 3],
    [8, {}, 3],
    [9, {}, 3],
    [10, {}, 4],
    [9, { 9: '6' }, 3],
    [10, { 10: '6,7' }, 4],
    // What doesn't fit is the usual line-up.
    [10, { 10: '6' }, 4],
    [7, { 7: '1' }, 3],
  ])('for %i players with %o hold %i traitors', (players, roleData, evil) => {
    const line = lineUp(players, { talk: 'turns' }, JSON.stringify(roleData))
    expect(line).toHaveLength(players)
    expect(line.filter((role) => roles[role]!.evil)).toHaveLength(evil)
  })

  it('go to whoever paid for them, each once', () => {
    const grabbing = game.start({ seats: [0, 1, 2, 3, 4] }, at(0))
    const bought = act(grabbing, 3, 'selectrole', { roleId: SEER })
    expect(() => act(bought, 2, 'selectrole', { roleId: SEER })).toThrow('被抢')
    expect(() => act(bought, 3, 'selectrole', { roleId: ASSASSIN })).toThrow('已经')
    // The deal happens once the time to buy is over. Comparing all cards with the line shows that
    // the bought seer was taken out of the pile and not added to it.
    const { roles: cards, line } = wait(bought)
    expect(cards[3]).toBe(SEER)
    expect(Object.values(cards).sort()).toEqual([...line].sort())
  })

  // The texts count seats from one, so seat 4 is 5号. The seer is told of 5号 and 6号 but not of 7号,
  // the BOSS, whom that role can't see.
  it.each([
    [SEER, '5号、6号是坏人'],
    [KNIGHT, '1号、6号，一个是梅林，一个是莫甘娜'],
    [SERVANT, ''],
    [ASSASSIN, '6号是莫甘娜，7号是黑老大'],
    [BOSS, '5号是刺客，6号是莫甘娜'],
  ])('tell role %i of the others: %s', (role, text) => {
    expect(game.view(dealt(seven), seven.indexOf(role), at(0)).game.roleShowText).toBe(text)
  })

  it('leave the loner alone', () => {
    const cards = [...seven.slice(0, 6), LONER]
    // Collects what each viewer sees on seat 6. Seats 4 and 5 get 0 like the good ones, so the
    // evil side does not learn of the loner, who sees just their own card.
    const told = cards.map((_role, seat) => game.view(dealt(cards), seat, at(0)).seats![6]!.showRole)
    // Only the seer sees that something is wrong there.
    expect(told).toEqual([10, 0, 0, 0, 0, 0, LONER])
  })
})

describe('a team', () => {
  // With six voters, two against leave four in favour, which passes. Three against make a tie, and
  // a tie is a refusal.
  it('needs more than half of the votes', () => {
    const six = dealt([...five, SERVANT])
    expect(proposal(send(six, [0, 1], [3, 4])).approved).toBe(true)
    expect(proposal(send(six, [0, 1], [3, 4, 5])).approved).toBe(false)
  })

  it('that is refused passes the word to the next captain, and the fifth one loses the game for the good', () => {
    let state = dealt(five)
    // Three of five refuse each time. The captain moves on while the round stays at 1, because no
    // mission has taken place.
    for (const captain of [0, 1, 2, 3]) {
      expect(state.captain).toBe(captain)
      state = until(send(state, [0, 1], [0, 1, 2]), phase.team)
      expect(state.round).toBe(1)
    }
    // Four refusals have been counted, and the view announces that the next team is the last
    // chance. It is refused as well, by seats 0, 3 and 4, which ends the game.
    expect(game.view(state, 0, at(0)).game.bolForceTeamRound).toBe(1)
    const lost = until(send(state, [0, 1], [0, 3, 4]), phase.over)
    expect([lost.result, lost.reason]).toEqual([EVIL_WON, reason.teamsRefused])
  })

  it('is drawn for a captain who has gone, and silence agrees', () => {
    // Nobody acts at all here. When time runs out, the drawn team has the right size and includes
    // the captain, and votes that were not cast count as approval.
    const state = until(dealt(five), phase.mission)
    expect(proposal(state).team).toHaveLength(2)
    expect(proposal(state).team).toContain(0)
    expect(proposal(state).approved).toBe(true)
  })

  it('can be changed after everybody has spoken', () => {
    // The first team is just a proposal until the confirm phase is over, so the captain may
    // replace all of it after the speeches.
    const confirming = until(act(dealt(five), 0, 'tmsubmit', { seqIds: '0,1' }), phase.confirm)
    expect(proposal(act(confirming, 0, 'tmconfirm', { seqIds: '2,3' })).team).toEqual([2, 3])
  })

  // Each row breaks one rule: not the captain, too few, a duplicate, an empty seat, no team, the
  // wrong phase, a player who isn't there. The last one matters because every plain object
  // inherits constructor, so a simple lookup by name would find something to call.
  it.each([
    [1, 'tmsubmit', { seqIds: '0,1' }, '只有队长'],
    [0, 'tmsubmit', { seqIds: '0' }, '需要2人'],
    [0, 'tmsubmit', { seqIds: '0,0' }, '在座'],
    [0, 'tmsubmit', { seqIds: '0,9' }, '在座'],
    [0, 'tmsubmit', {}, '在座'],
    [0, 'tmvote', { vote: 1 }, '已经过去'],
    [9, 'tmsubmit', { seqIds: '0,1' }, '不能这样做'],
    [0, 'constructor', {}, '不能这样做'],
  ])('is not chosen by seat %i with %s %o', (seat, name, given, why) => {
    expect(() => act(dealt(five), seat, name, given)).toThrow(why)
  })
})

describe('the word', () => {
  const speeches = act(dealt(five), 0, 'tmsubmit', { seqIds: '0,1' })

  it('goes round from the captain, also past somebody who sleeps', () => {
    expect(game.voice!(speeches, 0)).toMatchObject({ floor: 0, speaks: true })
    expect(() => act(speeches, 1, 'vover')).toThrow('请等待其他玩家')
    const second = act(speeches, 0, 'vover')
    expect([game.voice!(second, 1).speaks, game.voice!(second, 0).speaks]).toEqual([true, false])
    // Seat 1 never says to be done. The deadline alone passes the word on to seat 2.
    expect(game.voice!(wait(second), 2).speaks).toBe(true)
  })

  it('can be prolonged once a turn by whoever has it', () => {
    const longer = act(speeches, 0, 'addtime')
    // Five players get the shorter extra time, 30 seconds. It may be bought once per turn, and the
    // last check shows that the next speaker can buy it again.
    expect(longer.until - speeches.until).toBe(30_000)
    expect(() => act(longer, 0, 'addtime')).toThrow('加过时')
    expect(() => act(longer, 1, 'addtime')).toThrow('还没轮到')
    expect(act(act(longer, 0, 'vover'), 1, 'addtime').extra).toBe(true)
  })
})

describe('a mission', () => {
  it('fails with one card against it', () => {
    const state = lay(send(dealt(five), [0, 3]), 3)
    expect(mission(state)).toMatchObject({ against: 1, succeeded: false })
  })

  it('takes no card against it from a good player, and none from outside', () => {
    const laying = until(send(dealt(five), [0, 3]), phase.mission)
    expect(() => act(laying, 0, 'tkvote', { vote: 2 })).toThrow('好人无法投坏票')
    expect(() => act(laying, 1, 'tkvote', { vote: 1 })).toThrow('只有队员')
  })

  it('bears one card when it is protected', () => {
    // One success and two failures lead to the fourth mission, the protected one. From there the
    // test branches: a single card against it still succeeds, while two make the third failure and
    // lose the game for the good.
    const failed = lay(send(until(succeed(dealt(seven)), phase.team), [0, 1, 4]), 4)
    const state = until(lay(send(until(failed, phase.team), [0, 1, 4]), 4), phase.team)
    expect(game.view(state, 0, at(0)).game.bolProtectRound).toBe(1)
    expect(mission(lay(send(state, [0, 1, 2, 4]), 4)).succeeded).toBe(true)
    const lost = lay(send(state, [0, 1, 4, 5]), 4, 5)
    expect([lost.result, lost.reason]).toEqual([EVIL_WON, reason.missionsFailed])
  })
})

describe('the goddess', () => {
  const checking = until(succeed(dealt(seven), 2), phase.check)

  it('looks after the second mission, tells nobody else, and goes on to whom she looked at', () => {
    expect(() => act(checking, 0, 'check', { seqId: 4 })).toThrow('只有女神')
    expect(() => act(checking, 6, 'check', { seqId: 6 })).toThrow('不能查验')
    const seen = act(checking, 6, 'check', { seqId: 4 })
    // Viewer -1 has no seat and stands for a spectator. The 0 that seat 6 gets is an answer,
    // whereas the empty string tells the others nothing, so the two must not be confused.
    const told = [6, 4, 0, -1].map((seat) => (game.view(seen, seat, at(0)).game.statusData as { showRoleResult: unknown }).showRoleResult)
    expect(told).toEqual([0, '', '', ''])
    // The list keeps former holders, and the newest one stands last.
    expect(seen.goddess).toEqual([6, 4])
  })

  it('what she saw stays on the seat, for her alone', () => {
    const later = until(act(checking, 6, 'check', { seqId: 0 }), phase.team)
    // Seat 6 keeps the result about seat 0 and still knows the assassin as a comrade. Seat 5,
    // equally evil, learns nothing from the check.
    const shown = (viewer: number, seat: number) => game.view(later, viewer, at(0)).seats![seat]!.showRole
    // Others see no more than they did.
    expect([shown(6, 0), shown(5, 0), shown(6, 4)]).toEqual([hint.good, 0, ASSASSIN])
  })

  it('who sleeps leaves it to chance', () => {
    expect(wait(checking).goddess).toHaveLength(2)
  })
})

describe('the attack', () => {
  const choosing = until(succeed(dealt(five), 3), phase.attack)

  it.each([
    [0, EVIL_WON, reason.seerFound],
    [1, GOOD_WON, reason.attackFailed],
  ])('of the assassin on seat %i ends the game, whatever the others think', (target, result, why) => {
    // Seat 4 chooses first and names seat 2, but that is only advice. The assassin on seat 3
    // decides: seat 0 is the seer and wins it for evil, seat 1 is not.
    const advised = act(choosing, 4, 'attack', { seqId: 2 })
    const over = until(act(advised, 3, 'attack', { seqId: target }), phase.over)
    expect([over.result, over.reason]).toEqual([result, why])
  })

  it('ends a story that tells each round, and who was who', () => {
    const { story } = game.outcome!(until(act(choosing, 3, 'attack', { seqId: 1 }), phase.over))!
    // Three missions give three rounds, and the attack and the list of roles follow under
    // AFTERWARDS. The lines count seats from one, so the attack on seat 1 reads 2号.
    expect(story!.map(({ round }) => round)).toEqual([1, 2, 3, AFTERWARDS])
    expect(story![0]!.lines).toEqual(['第一个任务', '第1轮队长：1号，提议1号、2号', '组队成功，全员同意', '第1个任务成功，0张任务失败牌'])
    expect(story!.slice(-2).map(({ lines }) => lines.at(-1))).toEqual(['刺客4号选择了2号', expect.stringContaining('身份：1号梅林，')])
  })

  it('counts a choice that was not confirmed, and misses without any', () => {
    // A preliminary pick stands when the time runs out. With no pick the attack misses, and the
    // good side wins.
    expect(until(act(choosing, 3, 'preattack', { seqId: 0 }), phase.over).result).toBe(EVIL_WON)
    expect(until(choosing, phase.over).result).toBe(GOOD_WON)
  })

  it('leaves the others a few seconds once the assassin has chosen', () => {
    // The moment lies one second into the phase. With the fixed default clock, the shorter
    // deadline would not show that the remaining time was really cut.
    const struck = act(choosing, 3, 'attack', { seqId: 0 }, at(choosing.since / 1000 + 1))
    expect(struck.until).toBeLessThan(choosing.until)
    expect(() => act(struck, 3, 'preattack', { seqId: 1 })).toThrow('已经选好')
    expect(() => act(choosing, 4, 'attack', { seqId: 3 })).toThrow('队友')
    expect(() => act(choosing, 0, 'attack', { seqId: 3 })).toThrow('只有坏人')
    // The assassin chooses for free, and the other evil seat pays ATTACK_PRICE to name somebody
    // too.
    expect([3, 4].map((seat) => game.price!(choosing, seat, { name: 'attack', given: {} })?.coins)).toEqual([0, 50])
  })
})

describe('an early attack', () => {
  // Seats 6 to 9 are evil, the loner on seat 9 included. Seat 6 proposes, so the question goes to
  // the other three.
  const ten = dealt([SEER, KNIGHT, SERVANT, SERVANT, SERVANT, SERVANT, ASSASSIN, ENCHANTRESS, BOSS, LONER])
  const asked = act(ten, 6, 'fattack')

  it('asks all of the evil side and nobody else', () => {
    expect(() => act(ten, 0, 'fattack')).toThrow('只有坏人')
    expect(asked.lines!.at(-1)).toMatchObject({ mType: 5, to: [7, 8, 9] })
  })

  it('begins when all agree, and loses the game when it misses', () => {
    // All three who were asked have to agree. Nobody then picks a target, so the attack misses and
    // the good side wins.
    const agreed = [7, 8, 9].reduce((state, seat) => act(state, seat, 'fattackvote', { vote: 1 }), asked)
    expect(agreed.status).toBe(phase.plot)
    expect(until(agreed, phase.over)).toMatchObject({ result: GOOD_WON, reason: reason.earlyAttackFailed })
  })

  it('lapses with one refusal or without an answer, and rests for three minutes', () => {
    // The refusal comes at one second, so the rest ends at 181: 179 is too early and 182 is late
    // enough. Seat 7 is held back although seat 6 had asked, because the rest applies to the whole
    // side.
    const refused = act(asked, 7, 'fattackvote', { vote: 2 })
    expect(refused.lines!.at(-1)).toMatchObject({ mType: 6, to: [6, 7, 8, 9] })
    expect(() => act(refused, 7, 'fattack', {}, at(179))).toThrow('3分钟')
    expect(act(refused, 7, 'fattack', {}, at(182)).plot).toBeDefined()
    expect(game.tick(asked, at(40)).plot).toBeUndefined()
  })

  it('is told to have lapsed, and can be proposed again, while nobody does anything', () => {
    // Returning the very same object says that nothing was due. At the time in wakes the question
    // lapses, and wakes then points to the end of the rest. Once that has passed too, wakes is
    // undefined and no further call is needed.
    expect(game.wake!(asked, at(5))).toBe(asked)
    const lapsed = game.wake!(asked, at(asked.wakes! / 1000))
    expect([lapsed.status, lapsed.lines!.at(-1)!.mType]).toEqual([asked.status, 6])
    const rests = (state: Korvane, now: number) => game.view(state, 6, at(now)).seats![6]!.fAttackTTL
    const rested = lapsed.wakes! / 1000
    expect([rests(lapsed, rested - 1), rests(lapsed, rested), game.wake!(lapsed, at(rested)).wakes]).toEqual([1, 0, undefined])
  })

  it('asks nobody longer than it waits for an answer, and a late one ends it', () => {
    const isAsked = (state: Korvane, seconds: number) => game.view(state, 7, at(seconds)).game.bolFAttackAsk
    // The view goes by the clock and stops asking at 40 seconds even though no tick has cleared
    // the question.
    expect([isAsked(asked, 5), isAsked(asked, 40)]).toEqual([1, 0])
    // An agreement that comes too late must not count. It clears the question and leaves the line
    // about the lapse instead.
    const late = act(asked, 7, 'fattackvote', { vote: 1 }, at(40))
    expect([late.plot, late.lines!.at(-1)!.mType]).toEqual([undefined, 6])
    // Once the attack has begun, the old question is settled: it is no longer shown, and no line
    // about a lapse may follow.
    const decided = enter(asked, phase.plot, at(5))
    expect([isAsked(decided, 6), act(decided, 6, 'overspeech', {}, at(6)).lines]).toEqual([0, asked.lines])
  })
})

describe('a sword', () => {
  const armed = until({ ...dealt(five), variant: { talk: 'turns', sword: true } }, phase.team)
  const given = act(act(armed, 0, 'tmsubmit', { seqIds: '0,3' }), 0, 'swordsubmit', { seqId: 3 })
  // Both lay a good card, so what changes afterwards comes from the sword alone. Turning the card
  // of seat 0 makes one against the mission, while declining lets it succeed.
  const laid = [0, 3].reduce((state, seat) => act(state, seat, 'tkvote', { vote: 1 }), until(given, phase.mission))

  it('goes to somebody else on the team', () => {
    const giving = act(armed, 0, 'tmsubmit', { seqIds: '0,3' })
    // Seat 0 is the captain, who may not keep the sword, and seat 1 is not on the team.
    for (const seqId of [0, 1]) expect(() => act(giving, 0, 'swordsubmit', { seqId })).toThrow('只能选择队员')
  })

  it('turns a card into its opposite', () => {
    expect(() => act(laid, 0, 'swordcancel')).toThrow('宝剑不在你手里')
    expect(mission(act(laid, 3, 'swordcut', { seqId: 0 }))).toMatchObject({ against: 1, cut: 0 })
    expect(mission(act(laid, 3, 'swordcancel')).succeeded).toBe(true)
  })
})

it('lets two change sides, and tells everybody from the start when', () => {
  const cards = [SEER, KNIGHT, GOOD_LANCELOT, SERVANT, SERVANT, BOSS, ENCHANTRESS, EVIL_LANCELOT]
  const state: Korvane = { ...dealt(cards), variant: { talk: 'turns', lancelots: true }, switches: [false, true, false, true, false] }
  // The entries of switches belong to rounds one to four and on, and a true one swaps both
  // Lancelots before that round. They swap in round 2, stay so in round 3 and swap back in round
  // 4.
  const sides = [1, 2, 3, 4].map((round) => [2, 7].map((seat) => isEvil({ ...state, round }, seat)))
  expect(sides).toEqual([
    [false, true],
    [true, false],
    [true, false],
    [false, true],
  ])
  expect(game.view(state, 0, at(0)).game.roleChangeRule).toBe('01010')
  // Their former comrades are told so, too.
  const [before, after] = [1, 2].map((round) => ({ ...state, round }))
  // Seat 5 loses seat 7 as a comrade in round 2. Seat 2, evil by then, is not added to what seat 5
  // knows.
  expect([before, after].map((then) => knownEvil(then!, 5))).toEqual([[6, 7], [6]])
  expect(game.view(after!, 5, at(0)).game.roleShowText).toBe('7号是莫甘娜，8号是坏兰斯洛特（现在是好人）')
  // Once the evil side is known, the seer no longer counts among it whoever has left it.
  expect(game.view({ ...after!, status: phase.plot }, 0, at(0)).seats![7]!.showRole).toBe(hint.good)
  expect(() => act(until(state, phase.team), 7, 'fattack')).toThrow('兰斯洛特不能发起刺杀')
  // Whoever must ruin a mission can't save it by sleeping.
  const asleep = wait(until(act(until(state, phase.team), 0, 'tmsubmit', { seqIds: '0,1,7' }), phase.mission))
  // Seat 7 is evil in the first round and lays nothing. When time runs out, a card against the
  // mission is laid for that seat.
  expect(mission(asleep)).toMatchObject({ against: 1, succeeded: false })
})

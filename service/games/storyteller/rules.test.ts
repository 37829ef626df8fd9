/*
 * Checks the rules of a told game by letting seats make moves on hand-made states, without robots.
 * Most cases set up a town in one phase, run a list of moves through it and look at the state that
 * comes out or at the reason for a refusal. Time passes only where a case calls for a tick, which
 * ends the current phase. Phases appear as their bare numbers, such as 14000 for night, 7000 for
 * day and 10000 for nominations.
 */
import { describe, expect, it } from 'vitest'
import { official, rolesOf } from '../../catalogue/official'
import { roleOf } from '../../catalogue/roles'
import { course } from '../course'
import type { Moment, Move } from '../game'
import { countsFor, draw, wrongGroups } from '../town/counts'
import { type Player, STORYTELLER } from '../town/town'
import { condemned, tied } from '../town/votes'
import { storyteller, party } from '.'
import { BARON } from '../town/roles'
import { wakingSeats } from '../town/rulebook'
import { moves } from './moves'
import { phases } from './phases'
import type { ToldTown } from './state'

const moment: Moment = { now: 0, after: (seconds) => seconds * 1000, random: Math.random, options: {} }
/**
 * Jumps straight into a phase with whatever happens on entering it, for cases where waiting for
 * the clock would lead elsewhere.
 */
const { enter } = course({ phases, moves, plays: () => true })
const cast = (ids: number[]) => ids.map((id) => roleOf(id)!)

/** A story in which seat after seat holds these roles. */
function story(roles: number[], status: number, change: Partial<ToldTown> = {}): ToldTown {
  const begun = storyteller.start({ seats: [...roles.keys(), STORYTELLER] }, moment)
  const players = Object.fromEntries(roles.map((role, seat) => [seat, { role, shown: role, hasVote: true }]))
  // Nights have odd rounds and days even ones, so the default is 1 at night and 2 otherwise. What
  // is passed as a change comes last and wins.
  return { ...begun, players, status, round: status === 14000 ? 1 : 2, ...change }
}
/**
 * Seat 3 holds the saint and seat 5 the demon; later cases rely on these places.
 */
const six = [13, 14, 15, 9, 3, 1]

type Turn = [seat: number, name: string, given?: object]
/**
 * Runs the moves one after another, each on the state that the last one left. A refused move
 * throws and ends the chain.
 */
const play = (state: ToldTown, ...turns: Turn[]) =>
  turns.reduce((now, [seat, name, given = {}]) => {
    // Turns all given values into strings, as moves carry them, so the cases can be written with
    // plain numbers.
    const move: Move = { name, given: Object.fromEntries(Object.entries(given).map(([key, value]) => [key, String(value)])) }
    return (now.free ? party : storyteller).act(now, seat, move, moment)
  }, state)

describe('the set of roles', () => {
  // The four numbers are townsfolk, outsiders, minions and demons. The baron turns two townsfolk
  // into outsiders: for 8 players 5 and 1 become 3 and 3, and the total stays the same.
  it.each([
    [5, [], [3, 0, 1, 1]],
    [6, [], [3, 1, 1, 1]],
    [7, [], [5, 0, 1, 1]],
    [8, [], [5, 1, 1, 1]],
    [9, [], [5, 2, 1, 1]],
    [10, [], [7, 0, 2, 1]],
    [11, [], [7, 1, 2, 1]],
    [12, [], [7, 2, 2, 1]],
    [8, [BARON], [3, 3, 1, 1]],
    [12, [BARON], [5, 4, 2, 1]],
  ])('for %i players with %o', (players, picked, expected) => {
    expect(Object.values(countsFor(players, cast(picked))!)).toEqual(expected)
  })

  it('says which groups are wrong', () => {
    // Eight players need five townsfolk, and three cards can't fill that. The minion and the demon
    // are right, so their groups aren't named.
    expect(wrongGroups(8, cast([10, 11, 12, 3, 1]))).toEqual(['镇民', '外来者'])
    // For thirteen players, one more than the table above goes up to, all four groups come back as
    // wrong.
    expect(wrongGroups(13, cast([1]))).toHaveLength(4)
  })

  // Drawing is random, so each number of players that an edition allows is tried 20 times.
  it.each(official)('can be drawn for as many players as $name takes', (edition) => {
    for (let players = edition.min_player; players <= edition.max_player; players++)
      for (let time = 0; time < 20; time++) expect(wrongGroups(players, draw(players, rolesOf(edition), Math.random)!)).toEqual([])
  })

  it('can not be drawn when there are too few roles', () => {
    // A failed draw gives undefined instead of a shorter list, and callers have to ask for that.
    expect(draw(12, rolesOf(official[1]!), Math.random)).toBeUndefined()
  })
})

/**
 * Gives back a function, so that a refusal is thrown inside the check that expects it. The
 * disguise is -1 where there is none.
 */
const asked =
  (roleConfig: unknown, drunkardShowRoleId = -1) =>
  () =>
    play(story(six, 3000), [STORYTELLER, 'deal', { roleConfig: JSON.stringify(roleConfig), drunkardShowRoleId }])

describe('dealing', () => {
  // The object without a list has a fitting length, so counting alone would let it through. The
  // last two disguises fail for different reasons: 9 is no townsfolk, while 13 is one but already
  // in the game.
  it.each([
    ['a role twice', [13, 13, 15, 9, 3, 1], -1, '有的角色不在这个剧本里'],
    ['a role that is not there', [13, 14, 99, 9, 3, 1], -1, '有的角色不在这个剧本里'],
    ['no list', { length: 6 }, -1, '有的角色不在这个剧本里'],
    ['too few townsfolk', [13, 14, 9, 8, 3, 1], -1, '镇民、外来者还未设定完成'],
    ['a drunk without a disguise', [13, 14, 15, 6, 3, 1], -1, '请选择酒鬼要假扮的角色'],
    ['a drunk disguised as an outsider', [13, 14, 15, 6, 3, 1], 9, '请选择酒鬼要假扮的角色'],
    ['a drunk disguised as somebody who is there', [13, 14, 15, 6, 3, 1], 13, '酒鬼要假扮一个不在场的镇民'],
  ])('refuses %s', (_what, roles, disguise, reason) => {
    expect(asked(roles, disguise)).toThrow(reason)
  })

  it('gives each role to one player, and the drunk a townsfolk to believe in', () => {
    const { players, status, round } = asked([13, 14, 15, 6, 3, 1], 21)()
    expect([status, round]).toEqual([4000, 1])
    // Who gets which role is left to chance, so the roles are sorted before comparing. Without the
    // number comparison they would be sorted as text, with 13 before 3.
    expect(
      Object.values(players)
        .map(({ role }) => role)
        .sort((a, b) => a - b),
    ).toEqual([1, 3, 6, 13, 14, 15])
    // Everybody else sees the role he has; the drunk alone is shown another one.
    expect(Object.values(players).filter(({ role, shown }) => role !== shown)).toMatchObject([{ role: 6, shown: 21 }])
  })
})

it('wakes the roles in their order, the living only, and the drunk as whoever he believes to be', () => {
  const roles = [15, 7, 3, 14, 1, 17, 6, 18]
  const first = story(roles, 14000)
  // The drunk sits in seat 6 and takes himself for role 13, so he wakes at the place of that role.
  first.players[6]!.shown = 13
  // These are seats, not roles. Seats 4, 5 and 7 sleep through the first night.
  expect(wakingSeats(first)).toEqual([2, 6, 3, 0, 1])
  // Seat 0 died in an earlier round and drops out. Seat 7 died in this very night and is still
  // woken.
  const later = {
    ...first,
    round: 3,
    players: { ...first.players, 0: { ...first.players[0]!, died: 2 }, 7: { ...first.players[7]!, died: 3 } },
  }
  expect(wakingSeats(later)).toEqual([2, 5, 4, 7, 3, 1])
})

it('goes through day and night, odd rounds by night and even ones by day', () => {
  let state = story(six, 4000, { round: 1 })
  const seen: [number, number][] = []
  // Nobody nominates, so the nominations lead straight to the execution phase, and then the next
  // night begins.
  for (const status of [14000, 7000, 10000, 13000, 14000, 7000]) {
    state = storyteller.tick(state, moment)
    seen.push([state.status, state.round])
    expect(state.status).toBe(status)
  }
  expect(seen.map(([, round]) => round)).toEqual([1, 2, 2, 2, 3, 4])
})

it('an impatient storyteller turns one page, not two', () => {
  // Carries the phase in which it was tapped. The second tap arrives when the nominations are
  // already on and has no effect; without a phase, as below, both count.
  const tap: Turn = [STORYTELLER, 'switch', { status: 7000 }]
  expect(play(story(six, 7000), tap, tap).status).toBe(10000)
  expect(play(story(six, 7000), [STORYTELLER, 'switch'], [STORYTELLER, 'switch']).status).toBe(13000)
})

/**
 * Who may speak, in the order nominator, nominee, bystander, storyteller.
 */
const speaks = (state: ToldTown) => [0, 5, 1, STORYTELLER].map((seat) => storyteller.voice!(state, seat).speaks)

describe('who may do what, and when', () => {
  const nominate = { ySeqId: 5 }
  // Each row gives phase, seat, move, what is given and the reason for the refusal. Seat -1 is
  // nobody at the table. The name “constructor” exists on every plain object, so looking up moves
  // by name must not take it for one.
  it.each([
    [14000, 0, 'switch', {}, '只有说书人可以操作'],
    [4000, STORYTELLER, 'switch', {}, '请等大家看完身份'],
    [3000, STORYTELLER, 'switch', {}, '请先配置角色'],
    [14000, STORYTELLER, 'execute', { ySeqId: 5, type: 1 }, '只有白天才能设置被处决'],
    [7000, STORYTELLER, 'execute', { ySeqId: '', type: 1 }, '请选择一名玩家'],
    [7000, STORYTELLER, 'kill', { ySeqId: 5, type: 3 }, '操作有误'],
    [3000, STORYTELLER, 'kill', { ySeqId: 5, type: 1 }, '游戏还未开始'],
    [7000, 0, 'nominate', nominate, '只有在提名阶段才可以发起提名'],
    [10000, 0, 'nominate', { ySeqId: 0 }, '不能提名自己'],
    [10000, 0, 'nominate', { ySeqId: 11 }, '请选择一名玩家'],
    [10000, STORYTELLER, 'nominate', nominate, '说书人不能这样做'],
    [10000, STORYTELLER, 'launch', { launchSeqId: '', ySeqId: 5 }, '请选择提名玩家'],
    [10000, -1, 'nominate', nominate, '现在不能这样做'],
    [10000, 0, 'dravelvote', { ySeqId: 5 }, '现在不是投票时间'],
    [10000, 0, 'changeplace', { channelId: 1, type: 1 }, '只有自由讨论时才能加入子频道'],
    [7000, 0, 'changeplace', { channelId: 7, type: 1 }, '没有这个房间'],
    [7000, 0, 'constructor', {}, '现在不能这样做'],
  ])('in phase %i seat %i can not %s with %o', (status, seat, name, given, reason) => {
    expect(() => play(story(six, status), [seat, name, given])).toThrow(reason)
  })

  it('nominates once a day, and nobody twice', () => {
    const day = play(story(six, 10000), [0, 'nominate', nominate])
    expect(day).toMatchObject({ status: 10500, nomination: { from: 0, to: 5 } })
    // Goes back to the nominations within the same day, so that the limits of that day still hold.
    const again = enter(day, 10000, moment)
    expect(() => play(again, [0, 'nominate', { ySeqId: 4 }])).toThrow('每人白天只能提名一次')
    expect(() => play(again, [1, 'nominate', nominate])).toThrow('该玩家今天已经被提名过了')
    // The storyteller nominates in the name of somebody else, which goes by another move than a
    // player's own.
    expect(play(again, [STORYTELLER, 'launch', { launchSeqId: 5, ySeqId: 1 }]).nomination).toEqual({ from: 5, to: 1 })
    // Type 1 takes the vote away, and whoever has none can't be nominated either.
    const silenced = play(again, [STORYTELLER, 'stopvote', { ySeqId: 4, type: 1 }])
    expect(() => play(silenced, [1, 'nominate', { ySeqId: 4 }])).toThrow('该玩家已无票，不能被提名')
    // Passing through a night into a new day lifts the limits, so the very same nomination works
    // again.
    const tomorrow = enter(enter(again, 14000, moment), 7000, moment)
    expect(play(enter(tomorrow, 10000, moment), [0, 'nominate', nominate]).status).toBe(10500)
  })

  it('hears the nominator, then the nominee, and nobody else', () => {
    const accused = play(story(six, 10000), [0, 'nominate', nominate])
    expect(speaks(accused)).toEqual([true, false, false, true])
    expect(() => play(accused, [5, 'dravelvover'])).toThrow('还没轮到你发言')
    // Ending the first speech hands the word to the nominee. When he ends his, the vote opens with
    // an entry for him and no tick is needed.
    const defended = play(accused, [0, 'dravelvover'])
    expect(speaks(defended)).toEqual([false, true, false, true])
    expect(play(defended, [5, 'dravelvover'])).toMatchObject({ status: 12000, votes: [{ round: 2, voteData: [{ beVoteSeqId: 5 }] }] })
  })
})

const hand = (seat: number, ySeqId: unknown = 5, yes = 1): Turn => [seat, 'dravelvote', { vote: yes, ySeqId }]

/** Votes on the accused with these hands raised, and lets the time run out. */
function vote(state: ToldTown, from: number, to: number, hands: number[]) {
  // Goes to the nominations first, so that votes can be chained on one day. Both speeches must end
  // before a hand may be raised.
  const voting = play(enter(state, 10000, moment), [from, 'nominate', { ySeqId: to }], [from, 'dravelvover'], [to, 'dravelvover'])
  // Some players don't vote in these cases, so the time has to run out for the vote to close.
  return storyteller.tick(play(voting, ...hands.map((seat) => hand(seat, to))), moment)
}

describe('votes', () => {
  // Half of the living is enough: 3 of 6 condemn, while 3 of 7 fall short of 3.5 and a fourth hand
  // is needed. With 5 players 2 hands are too few and 3 will do.
  it.each([
    [5, [0, 1], undefined],
    [5, [0, 1, 2], 4],
    [6, [0, 1, 2], 4],
    [7, [0, 1, 2], undefined],
    [7, [0, 1, 2, 3], 4],
  ])('of %i living players, hands %o condemn %s', (count, hands, expected) => {
    expect(condemned(vote(story([13, 14, 15, 9, 1, 3, 12].slice(0, count), 10000), 0, 4, hands))).toBe(expected)
  })

  it('need only half of the living', () => {
    const state = story(six, 10000)
    // Two of six are dead, so four live and two hands are half of them.
    for (const seat of [2, 3]) state.players[seat]!.died = 1
    expect(condemned(vote(state, 0, 5, [0, 1]))).toBe(5)
  })

  it('condemn whoever got most, and nobody when two are level', () => {
    // Three votes on one day have three different nominators, because nobody may nominate twice.
    const first = vote(story(six, 10000), 0, 5, [0, 1, 2])
    const level = vote(first, 1, 4, [0, 1, 2])
    // Both got three hands. The ones who are level come in the order in which they were voted on.
    expect([condemned(level), tied(level)]).toEqual([undefined, [5, 4]])
    expect(storyteller.view(level, 0, moment).game.statusData).toMatchObject({ roundPkData: [5, 4] })
    // Four hands beat the three of the others, which settles the tie instead of adding to it.
    const more = vote(level, 2, 3, [0, 1, 2, 4])
    expect([condemned(more), tied(more)]).toEqual([3, []])
  })

  it('leave the dead one last hand', () => {
    const state = story(six, 10000)
    state.players[0]!.died = 1
    const once = vote(state, 1, 5, [0, 1])
    // The dead player's vote is used up by raising his hand, while the living one keeps his.
    expect([once.players[0]!.hasVote, once.players[1]!.hasVote]).toEqual([false, true])
    expect(() => vote(once, 2, 4, [0])).toThrow('您已无票')
    // Type 2 gives the vote back, even to a dead player.
    expect(play(once, [STORYTELLER, 'stopvote', { ySeqId: 0, type: 2 }]).players[0]!.hasVote).toBe(true)
  })

  it('end as soon as everybody has voted, count each once, and are for the one who stands there', () => {
    const voting = play(story(six, 10000), [0, 'nominate', { ySeqId: 5 }], [0, 'dravelvover'], [5, 'dravelvover'])
    expect(() => play(voting, hand(0), hand(0))).toThrow('您已投票')
    // A hand has to name the one who stands accused, so that a late one can't count for somebody
    // else.
    expect(() => play(voting, hand(0, ''))).toThrow('投票对象已经变了')
    // The sixth hand, though a no, closes the vote without a tick. Yes and no are kept in separate
    // lists.
    const done = play(voting, hand(0), hand(1), hand(2, 5, 0), hand(3), hand(4, 5, 0), hand(5, 5, 0))
    expect(done.status).toBe(10000)
    expect(done.votes[0]!.voteData).toEqual([{ beVoteSeqId: 5, list: { voteTrue: [0, 1, 3], voteFalse: [2, 4, 5] } }])
  })
})

/** The storyteller marks seat 3, or takes the mark back. */
const mark = (name: string, type: 1 | 2): Turn => [STORYTELLER, name, { ySeqId: 3, type }]

describe('marks', () => {
  it('take back an execution with the death that it brought, and no other', () => {
    // Here the execution is what kills, so both marks carry round 2 and both go when it is taken
    // back.
    const executed = play(story(six, 13000), mark('execute', 1))
    expect(executed.players[3]).toMatchObject({ executed: 2, died: 2 })
    expect(play(executed, mark('execute', 2)).players[3]).toMatchObject({ executed: undefined, died: undefined })
    const state = story(six, 13000)
    // This seat was dead before it was executed. Taking the execution back must leave that earlier
    // death as it was.
    state.players[3]!.died = 1
    expect(play(state, mark('execute', 1), mark('execute', 2)).players[3]!.died).toBe(1)
  })

  it('tell the town of a death in the morning', () => {
    const night = play(story(six, 14000), mark('kill', 1))
    // Nothing is said while it is night, so the storyteller can still take the death back before
    // the town hears of it.
    expect(night.lines).toBeUndefined()
    expect(storyteller.tick(night, moment).lines).toMatchObject([{ content: '第2天：天亮了，昨晚4号死亡' }])
    // The news is made from how things stand in the morning; a death that was taken back leaves a
    // peaceful night.
    expect(storyteller.tick(play(night, mark('kill', 2)), moment).lines).toMatchObject([{ content: '第2天：天亮了，昨晚是平安夜' }])
  })
})

const enterRoom = (seat: number, channelId: number): Turn => [seat, 'changeplace', { channelId, type: 1 }]

it('doesn’t grow without end, however long its storyteller plays with it', () => {
  // A free day, so the moves go through the party rules, which also know how to call a vote.
  let day = story(six, 7000, { free: true })
  for (let time = 0; time < 300; time++) {
    day = play(
      day,
      [STORYTELLER, 'kill', { ySeqId: 1, type: 1 }],
      [STORYTELLER, 'kill', { ySeqId: 1, type: 2 }],
      [STORYTELLER, 'callvote', { ySeqId: 1 }],
      [STORYTELLER, 'switch'],
    )
  }
  // What is said is left out of the measure; the rest of the state has to stay small after 1200
  // moves.
  expect(JSON.stringify({ ...day, lines: [] }).length).toBeLessThan(50_000)
})

it('fits two or four into a private room, and the storyteller always; nominations empty them', () => {
  const day = play(story(six, 7000), enterRoom(0, 1), enterRoom(1, 1), enterRoom(STORYTELLER, 1))
  // Rooms are numbered from 1, so room 1 comes first in the list. The storyteller is the third one
  // in it and doesn't use up a place.
  expect(day.rooms).toEqual([[0, 1, STORYTELLER], [], [], [], [], []])
  expect(() => play(day, enterRoom(2, 1))).toThrow('这个房间已经满了')
  // Entering another room leaves the old one, which makes a place for seat 2.
  const moved = play(day, enterRoom(0, 3), enterRoom(2, 1))
  // Place 0 means being in no private room.
  expect([storyteller.voice!(moved, 0).place, storyteller.voice!(moved, 2).place, storyteller.voice!(moved, 3).place]).toEqual([3, 1, 0])
  expect(play(moved, [0, 'changeplace', { channelId: 3, type: 2 }]).rooms[2]).toEqual([])
  // The tick leads from the day to the nominations, where everybody has to be back at the table.
  expect(storyteller.tick(moved, moment).rooms.flat()).toEqual([])
})

// Each row changes some seats of the same town and says what the storyteller should be told. The
// demon's death counts as a victory by day but points to an heir at night, and a poisoned saint
// brings no end.
it.each<[string, number, Record<number, Partial<Player>>, object | undefined]>([
  ['nothing while all live', 7000, {}, undefined],
  [
    'the victory of the good side when the demon has died by day',
    7000,
    { 5: { died: 2 } },
    { winner: 2, text: '恶魔死了，可以宣布好人阵营胜利' },
  ],
  ['who follows a demon that died at night', 14000, { 5: { died: 1 } }, { heir: 4 }],
  ['what an executed saint means', 13000, { 3: { died: 2, executed: 2 } }, { winner: 1 }],
  ['nothing of a saint who was poisoned', 13000, { 3: { died: 2, executed: 2, poisoned: 1 } }, undefined],
])('tells the storyteller %s, and nobody else', (_what, status, change, expected) => {
  const begun = story(six, status)
  const players = Object.fromEntries(Object.entries(begun.players).map(([seat, player]) => [seat, { ...player, ...change[Number(seat)] }]))
  const endingFor = (viewer: number) => (storyteller.view({ ...begun, players }, viewer, moment).game as { ending?: object }).ending
  if (expected) expect(endingFor(STORYTELLER)).toMatchObject(expected)
  // Players and onlookers must get nothing in any of the rows, since the hint would give away who
  // the demon was.
  expect([endingFor(STORYTELLER) === undefined, endingFor(0), endingFor(-1)]).toEqual([expected === undefined, undefined, undefined])
})

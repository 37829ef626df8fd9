/*
 * Runs the rules of the town rooms on small hand-made tables, without a server, a page or a clock.
 * The helpers fill in only the fields that a rule reads, and each test compares what the rule
 * returns with a value worked out by hand. Seats, picks and viewers go in, and labels, numbers or
 * lists come out. The tests share no state that changes, so their order doesn't matter.
 */
import { describe, expect, it } from 'vitest'
import { phase, roundTitle } from '../../../protocol/games/drovask'
import type { SeatEntry, SeatGame } from '../../../protocol/records'
import { progress } from '../parts/progress'
import { labelOf, quickLabel, type Viewer } from './labels'
import { pickable, pickBoth, pickNominee, type NominationPicks } from './nomination'
import { hintOf, phases, tipOf } from './phases'
import { outcomeOf } from './result'
import { builtInRoles } from './roles'
import { nextStage } from './nextStage'
import { isFull, subRoomsOf } from '../storyteller/subRooms'

/**
 * The public number is the seat plus 100, so the two can't be mixed up unnoticed. Flags left out
 * are undefined, which counts as alive and free to nominate, vote and be nominated.
 */
const seat = (seqId: number, game: Partial<SeatGame> = {}, more: Partial<SeatEntry> = {}) =>
  ({
    isEmpty: 0,
    isSelf: 0,
    isHost: 0,
    userBase: { korvaneId: 100 + seqId, nickName: `玩家${seqId}` },
    userGame: { seqId, ...game },
    ...more,
  }) as SeatEntry

/**
 * Unless told otherwise, a higher seat was picked later, which settles who is the older pick.
 */
const pick = (playerIndex: number, selectedAt = playerIndex) => ({ playerIndex, selectedAt, nickName: '', cdnPortraitUrl: '' })
const seats = (picks: NominationPicks) => picks.map((one) => one?.playerIndex)
const quickName = (who: SeatEntry, role: number) => quickLabel(who, { role, marks: {} }).user_identity
const outcome = (gameResult: number, bolSelfBad: 0 | 1) => outcomeOf({ gameResult, bolSelfBad })

describe('the course of a story', () => {
  // Rounds count nights and days together: executing in round 4 gives floor(4 / 2) + 1 = 3, the
  // third night, and night in round 5 gives floor(5 / 2) + 2 = 4, the fourth day. A phase without
  // an entry gives an empty name.
  it.each([
    [phase.day, 2, '提名'],
    [phase.nominating, 2, '处决'],
    [phase.executing, 4, '第三夜'],
    [phase.night, 1, '第二天'],
    [phase.night, 5, '第四天'],
    [phase.roles, 1, ''],
  ])('from phase %i in round %i the storyteller goes on to "%s"', (status, round, label) => expect(nextStage(status, round)).toBe(label))

  it('counts nights and days', () =>
    expect([1, 2, 3, 4, 5, 6].map(roundTitle)).toEqual(['第1晚', '第2天', '第2晚', '第3天', '第3晚', '第4天']))

  it('names seats as people count them, and has something to say to everybody in every phase', () => {
    // Seats count from 0. Seat 0 also proves that it isn't taken for no seat at all.
    const nomination = { launchSeqId: 0, passiveSeqId: 7 }
    expect([tipOf(phase.accusing, nomination), tipOf(phase.defending, nomination)]).toEqual(['1号发言中', '请8号自辩'])
    for (const status of Object.keys(phases).map(Number))
      for (const reader of ['storyteller', 'player', 'speaker', 'dead', 'spectator'] as const) expect(hintOf(status, reader)).not.toBe('')
  })
})

describe('picking for a nomination', () => {
  it('gives a player one nominee, who can be taken back', () => {
    expect(seats(pickNominee(pickNominee([], pick(3)), pick(4)))).toEqual([undefined, 4])
    // The seat alone decides whether it is the same pick; the later time 9 makes no difference.
    expect(pickNominee(pickNominee([], pick(3)), pick(3, 9))).toEqual([null, null])
  })

  it('gives the storyteller a nominator and a nominee; a third one takes the place of the older', () => {
    const three = [1, 2, 3].reduce<NominationPicks>((picks, at) => pickBoth(picks, pick(at)), [])
    expect(seats(three)).toEqual([3, 2])
    // Seat 2 is taken back first, which leaves the second place empty, so 5 goes there and 3
    // stays.
    expect(seats(pickBoth(pickBoth(three, pick(2, 8)), pick(5)))).toEqual([3, 5])
  })

  it('offers only who fits: today each player nominates once, and is nominated once', () => {
    const table = [
      seat(0),
      seat(1, { isDie: 1 }),
      seat(2, { canVote: 0 }),
      seat(3, { isNominated: 1 }),
      seat(4, { initiateNomination: 1 }),
      { isEmpty: 1 as const },
    ]
    const offered = (picks: NominationPicks, self: SeatEntry | undefined, storyteller: boolean) =>
      [...pickable(table, picks, self, storyteller)].map((id) => id - 100)
    // Seat 4 has nominated already, but can still be nominated. The player's own seat 0 is left
    // out.
    expect(offered([], table[0] as SeatEntry, false)).toEqual([4])
    // With no picks yet the storyteller looks for a nominator, so seats 2 and 3 fit, and 4
    // doesn't.
    expect(offered([], seat(15), true)).toEqual([0, 2, 3])
    // Now a nominee is wanted. Seat 3 stays on offer only because it is picked, so that it can be
    // taken back.
    expect(offered([pick(3)], seat(15), true)).toEqual([0, 3, 4])
  })
})

describe('what a seat tells of its role', () => {
  const roles = [
    { id: 1, name: '小恶魔', group: 4 as const },
    { id: 3, name: '投毒者', group: 3 as const },
    { id: 6, name: '酒鬼', group: 2 as const },
    { id: 10, name: '洗衣妇', group: 1 as const },
  ]
  const viewer = (given: Partial<Viewer> = {}): Viewer => ({ isStoryteller: false, role: 10, marks: {}, roles, ...given })
  const drunk = seat(2, { showRole: 10, selfRole: 6 })
  const demon = seat(4, { showRole: 1, selfRole: 1 })

  // The guess is found under 104, the public number of seat 4, and shows its name though the role
  // is evil. Role 99 isn't among the viewer's roles, so both name and colour stay empty.
  it.each([
    ['the storyteller sees through the drunk', drunk, viewer({ isStoryteller: true }), '酒/洗衣妇', 'outsider'],
    ['everybody else does not', drunk, viewer(), '洗衣妇', 'townsfolk'],
    ['an evil fellow is known by the camp', demon, viewer({ role: 3 }), '恶魔', 'demon'],
    ['the own role by its name', demon, viewer({ role: 1 }), '小恶魔', 'demon'],
    ['and so is a guess', seat(4), viewer({ marks: { 104: 3 } }), '投毒者', 'minion'],
    ['a role of another edition stays out', seat(4, { showRole: 99 }), viewer(), '', undefined],
  ])('%s', (_what, who, reader, name, camp) =>
    expect(labelOf(who, reader)).toEqual({ user_identity: name, user_identity_color: camp ? `var(--camp-${camp})` : '' }),
  )

  it('in the quick room the evil know each other, and the good only themselves', () => {
    // A viewer with role 0 belongs to no group, and so learns nothing about others.
    expect([
      quickName(demon, 3),
      quickName(demon, 10),
      quickName(seat(1, { showRole: 10 }, { isSelf: 1 }), 10),
      quickName(demon, 0),
    ]).toEqual(['小恶魔', '', '洗衣妇', ''])
  })
})

it('every built-in role can say what it does, but the drunk', () => {
  const roles = builtInRoles.map((group) => group.roles)
  expect(roles.map((group) => [group[0]?.roleId, group.length])).toEqual([
    [10, 13],
    [6, 4],
    [2, 4],
    [1, 1],
  ])
  // The drunk's empty aim must stay empty and not fall back to the townsfolk's text.
  expect(
    roles
      .flat()
      .filter(({ roleTip, roleSkill }) => !roleTip || !roleSkill)
      .map(({ roleName }) => roleName),
  ).toEqual(['酒鬼'])
})

it('private rooms have places for players, and the storyteller needs none', () => {
  // Rooms 1 and 2 both hold two people, but 15 takes no place, so only room 2 is full.
  const rooms = subRoomsOf({ 2: [4, 7], 1: [3, 15], 10: [5, 6] })
  expect(rooms.map((room) => [room.number, room.name, isFull(room)])).toEqual([
    [1, '酒馆', false],
    [2, '厨房', true],
    [10, '大教堂', false],
  ])
})

it('a game is won with the own side, and lost by all without a winner', () => {
  // Result 2 is a win for good, 1 for evil, and 3 for nobody.
  expect([outcome(2, 0), outcome(1, 1), outcome(2, 1), outcome(1, 0), outcome(3, 0), outcome(3, 1)]).toEqual([
    'success',
    'success',
    'fail',
    'fail',
    'fail',
    'fail',
  ])
  // (564 - 300) / (600 - 300) = 0.88. Where both bounds are equal there is nothing to divide by,
  // and the bar is full.
  expect(progress({ experience: 564, experienceFromLast: 300, experienceToNext: 600 })).toBeCloseTo(88)
  expect(progress({ experience: 900, experienceFromLast: 900, experienceToNext: 900 })).toBe(100)
})

/*
 * Checks the table of phases through its readers: which panel opens, which tip and hint are shown,
 * and which sounds follow from two successive statuses. The status helper builds a small table
 * seen from seat 2, and each case overrides only the fields it is about. The last cases cover the
 * closing words of a role.
 */
import { expect, it } from 'vitest'
import { phase } from '../../../protocol/games/korvane'
import type { SeatGame } from '../../../protocol/records'
import type { KorvaneStatus } from '../../../protocol/status'
import { sampleSeat, sampleStatus } from '../../../tests/unit/sample'
import { cuesOf, endCues } from './cues'
import { hintOf, panelOf, tipOf } from './phases'

/** What the service tells somebody on seat 2. */
function status(now: number, self: Partial<SeatGame> = {}, game: object = {}, data: object = {}, more: object = {}): KorvaneStatus {
  const statusData = { doneSeqIdList: [], teamNum: 3, ...data }
  const user = sampleSeat(2, self, { isSelf: 1 })
  // Seat 1 is captain in every case, even where the reader is made captain too. captainOf takes
  // the first match, index 1, which is read as '2号' in texts but stays 1 in the file name
  // '1player'.
  const seats = [sampleSeat(0), sampleSeat(1, { isCaptain: 1 }), user]
  return sampleStatus({
    game: { status: now, taskResult: {}, ...game, statusData },
    user,
    userList: { userNum: 3, user: seats },
    ...more,
  } as never) as unknown as KorvaneStatus
}

it.each([
  [phase.grab, {}, 'grab'],
  [phase.team, {}, undefined],
  [phase.team, { isCaptain: 1 }, 'team'],
  [phase.confirm, { isCaptain: 1 }, 'team'],
  [phase.vote, {}, 'vote'],
  [phase.mission, {}, undefined],
  [phase.mission, { isMember: 1 }, 'cards'],
  [phase.check, { isGoddess: 1 }, 'check'],
  [phase.attack, {}, undefined],
  [phase.attack, { attackCoin: 50 }, 'attack'],
  [phase.attacked, {}, 'attacked'],
] as const)('in phase %i somebody with %o has to see "%s"', (now, self, panel) => {
  expect(panelOf(status(now, self))).toBe(panel)
})

it('asks nobody twice, and spectators never', () => {
  expect(panelOf(status(phase.vote, {}, {}, { doneSeqIdList: [2] }))).toBeUndefined()
  // A spectator has the single part 'watching', so a panel for players stays shut, while one for
  // 'everybody' still opens.
  expect(panelOf(status(phase.vote, {}, {}, {}, { bolSpectator: 1 }))).toBeUndefined()
  expect(panelOf(status(phase.done, {}, {}, {}, { bolSpectator: 1 }))).toBe('done')
})

it('tells each reader what they can do', () => {
  expect(hintOf(status(phase.team))).toBe('2号是队长，正在选3名队员')
  expect(hintOf(status(phase.team, { isCaptain: 1 }))).toContain('你是队长')
  // A price of 0 marks the assassin, who gets their own line; 50 marks somebody else on the evil
  // side.
  expect(hintOf(status(phase.attack, { attackCoin: 0 }))).toContain('选出梅林')
  expect(hintOf(status(phase.attack, { attackCoin: 50 }))).toContain('非刺客角色选择不会改变游戏结果')
  expect(tipOf(status(phase.speeches, {}, {}, {}, { floor: 0 }))).toBe('1号玩家开始发言')
})

it.each([
  [0, '组队失败，下位队长组队'],
  [1, '组队失败，坏人获胜'],
])('says what follows a refused team, the last one of its mission or not (%i)', (bolForceTeamRound, tip) => {
  expect(tipOf(status(phase.voted, {}, { bolForceTeamRound }, { teamResult: 0 }))).toBe(tip)
})

/**
 * Reduces a path to its bare file name. A path that does not end in such a name makes the match
 * null and the test throws.
 */
const names = (cues: string[]) => cues.map((file) => /(\w[\w-]*)\.mp3$/.exec(file)![1])

it.each([
  [{}, ['1player', 'set_team']],
  [{ bolForceTeamRound: 1 }, ['qiangzhilun']],
  [{ bolProtectRound: 1 }, ['baohulun']],
])('announces a captain with %o', (game, cues) => {
  expect(names(cuesOf(status(phase.team, {}, game), status(phase.cards)))).toEqual(cues)
})

it('sounds once for each phase, and once more when the player gets the word', () => {
  const speech = (floor: number) => status(phase.speeches, {}, {}, {}, { floor })
  expect(names(cuesOf(speech(0), status(phase.team)))).toEqual(['team_talk'])
  // Same phase, and the word goes to seat 1 instead of the reader, so neither the phase nor the
  // turn makes a sound.
  expect(cuesOf(speech(1), speech(0))).toEqual([])
  expect(names(cuesOf(speech(2), speech(1)))).toEqual(['dd'])
})

// Reason 1 has no entry among the endings and falls back to 'held', 2 gives 'lost', and 4 asks for
// 'found'. Role 6 has no such line, so only the sound of the winning side is left.
it.each([
  [{ gameResult: 1, resType: 1, role: 1 }, ['ml-12000-2', 'good_success']],
  [{ gameResult: 0, resType: 2, role: 6 }, ['abl-12000-1', 'bad_success']],
  [{ gameResult: 0, resType: 4, role: 6 }, ['bad_success']],
  [{ gameResult: 0, resType: 4, role: undefined }, ['bad_success']],
])('has the last word of a role for %o', (end, cues) => {
  expect(names(endCues(end))).toEqual(cues)
})

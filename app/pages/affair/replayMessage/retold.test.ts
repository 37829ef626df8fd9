/*
 * Checks that a replay of Korvane turns into the right words: the chapters of its missions, the
 * line-up of a side and the choices of the final attack. The builders team, mission and side fill
 * in small replays for this. Seats count from 0 in the data and from 1 in the words, so each seat
 * in an expected text is one higher than in the input.
 */
import { expect, it } from 'vitest'
import type { Mission } from '../../../../protocol/status'
import { chaptersOf, lineUp, stabs } from './retold'

/**
 * Seat lists are strings parted by commas, and an empty teamResult stands for a vote that was
 * never decided.
 */
const team = (captain: number, members: string, yes: string, no: string, teamResult: string) => ({
  teamCaptainSeqId: String(captain),
  teamTeammateSeqId: members,
  teamAgreeSeqId: yes,
  teamAgainstSeqId: no,
  teamResult,
})
/**
 * isSuccess is 0 for a mission broken off, 1 for passed and 2 for failed; a swordCutSeqId of -1
 * means that the sword was not used.
 */
const mission = (isSuccess: 0 | 1 | 2, failAgainstCount: number, records: Mission['records'] = []): Mission => ({
  isSuccess,
  failAgainstCount,
  taskRound: 1,
  taskTeamNum: 3,
  taskResultString: '',
  swordCutSeqId: -1,
  records,
})

it('tells each decided mission with its cards, its teams, and what the goddess saw after it', () => {
  const chapters = chaptersOf({
    taskResult: {
      1: mission(1, 0),
      2: mission(2, 1, [team(0, '0,1,2', '0', '1,2,3,4', '组队失败'), team(1, '4,1,3', '0,1,2,3,4', '', '组队成功')]),
      3: mission(1, 1, [team(2, '2,3', '2', '', '组队成功')]),
      4: mission(0, 0, [team(3, '0,3', '0', '1,2,3,4', '组队失败'), team(4, '0,4', '', '', '')]),
      5: mission(0, 0),
    },
    goddesCheckList: [6, 3, 0],
    goddesResultList: [1, 0],
    roleChangeList: [3, 5],
  })
  // The fourth title names seats 1 and 4, from the last vote that has a result; the undecided team
  // of 0 and 4 does not count.
  expect(chapters.map(({ title }) => title)).toEqual([
    '第一个任务（）成功',
    '第二个任务（2，4，5）失败（1张坏票）',
    '第三个任务（3，4）成功（1张坏票）',
    '第四个任务（1，4）中断',
    '第五个任务中断',
  ])
  // After mission 2 the goddess passes from seat 6 to 3 with result 1, after mission 3 from 3 to 0
  // with result 0. Mission 4 finds no next holder and gets no note. Mission 5 has no votes and is
  // kept only because sides changed before it.
  expect(chapters.map(({ notes }) => notes)).toEqual([
    {},
    { 女神: '7号女神验4号：好人' },
    { 换边: '兰斯洛特互换了阵营', 女神: '4号女神验1号：坏人' },
    {},
    { 换边: '兰斯洛特互换了阵营' },
  ])
  expect(chapters[3]!.proposals).toHaveLength(1)
  // The members given as 4,1,3 come back in order of seat.
  expect(chapters[1]!.proposals[1]).toEqual({ turn: 2, captain: 1, team: [1, 3, 4], yes: [0, 1, 2, 3, 4], no: [], result: '组队成功' })
})

it('leaves out what an older game has not kept', () => {
  expect(chaptersOf({})).toEqual([])
  // Without a list of results the note still says who looked at whom, but leaves out the verdict.
  expect(chaptersOf({ taskResult: { 2: mission(1, 0) }, goddesCheckList: [1, 2] })[0]!.notes).toEqual({ 女神: '2号女神验3号' })
  expect(stabs({})).toEqual([])
})

const side = (...roles: number[]) => ({ userNum: 0, user: roles.map((selfRole) => ({ userGame: { selfRole } })) }) as never

it('names the roles that played, and whom the evil side took for the seer', () => {
  // The seer moves to the front and the servants to the end, counted together; roles of equal rank
  // keep the order in which they came.
  expect([lineUp(side(8, 3, 8, 1), '，'), lineUp(side(13, 4), '、'), lineUp(undefined, '、')]).toEqual([
    '梅林，派西维尔，忠臣×2',
    '坏兰斯洛特、莫甘娜',
    '',
  ])
  // Seat 0 is a real target, so only the empty string may count as no choice.
  const killAttackList = [
    { launchAttackRoleId: 5, launchAttackSeqId: 3, acceptAttackSeqId: 0 },
    { launchAttackRoleId: 4, launchAttackSeqId: 1, acceptAttackSeqId: '' as const },
  ]
  expect(stabs({ killAttackList })).toEqual(['刺客（4号）选择了1号', '莫甘娜（2号）没有选择目标'])
})

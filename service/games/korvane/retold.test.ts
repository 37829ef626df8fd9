/*
 * Robots play whole games while the test notes what the phones show in certain phases; afterwards
 * the same facts are read from the outcome and both have to be equal. The notes and the replay are
 * brought into one shape first, so that a plain comparison is enough. A second test forces the
 * rare ending in which five teams are refused.
 */
import { expect, it } from 'vitest'
import type { Retold } from '../../../protocol/endpoints/game'
import { phase, reason } from '../../../protocol/games/korvane'
import { playOut } from '../../../tests/unit/playout'
import type { Game, Moment } from '../game'
import { korvane } from './index'
import type { Variant } from './rulebook'
import type { Korvane } from './state'

/** What a replay tells is what people were told while they played. */

const now: Moment = { now: 0, after: () => 0, random: Math.random, options: {} }

/** Plays a game, and writes down what phones show of each vote, mission, check and stab. */
function written(game: Game<Korvane>, players: number) {
  const notes = { votes: [] as object[], missions: [] as object[], checks: [] as object[], stabs: [] as object[] }
  let last = 0
  const end = playOut(game, [...Array(players).keys()], Math.random, (state) => {
    // Several states can come from one phase; only the first is noted, or a vote would be written
    // down more than once.
    if (state.status === last) return
    last = state.status
    const told = (seat: number) =>
      game.view(state, seat, now).game as { statusData: Record<string, unknown>; taskResult: Retold['taskResult'] }
    // No player sits at -1, so this is the view of somebody without a card.
    const { taskResult, statusData } = told(-1)
    // Missions are keyed from 1, as rounds are, so the round needs no shift.
    const mission = taskResult[state.round]
    if (last === phase.voted) notes.votes.push(mission!.records.at(-1)!)
    if (last === phase.done) notes.missions.push({ isSuccess: mission!.isSuccess, failAgainstCount: mission!.failAgainstCount })
    if (last === phase.checked) {
      // The check has already added the player looked at, so the last two are the goddess who
      // looked and her successor. The answer is read from the view of the one who looked.
      const [from, to] = state.goddess.slice(-2) as [number, number]
      notes.checks.push({ from, to, good: told(from).statusData.showRoleResult })
    }
    if (last === phase.attacked) notes.stabs = statusData.killAttackList as object[]
  })
  const outcome = game.outcome!(end)
  const more = outcome.more as Retold
  // Number-like keys come out in ascending order, so missions line up with the notes taken along
  // the way. Teams without a result and missions still open are dropped below, because no phase
  // ever showed them as decided.
  const missions = Object.values(more.taskResult)
  const read = {
    votes: missions.flatMap(({ records }) => records.filter(({ teamResult }) => teamResult)),
    missions: missions.flatMap(({ isSuccess, failAgainstCount }) => (isSuccess ? { isSuccess, failAgainstCount } : [])),
    checks: more.goddesCheckList.slice(1).map((to, at) => ({ from: more.goddesCheckList[at], to, good: more.goddesResultList[at] })),
    stabs: more.killAttackList,
  }
  return { notes, read, outcome, end, more }
}

it.each([
  [7, {}],
  [10, {}],
  [8, { sword: true, lancelots: true }],
] as const)('at a table of %i, %o', (players, more: Partial<Variant>) => {
  // The dice are real chance here, so several games are played to meet different endings.
  for (let round = 0; round < 5; round++) {
    const { notes, read, outcome, end } = written(korvane({ talk: 'turns', ...more }), players)
    // After five refusals the game is over without reaching phase.done, where missions are noted,
    // yet the replay tells that mission as failed with no cards against it. The note is added by
    // hand.
    if (outcome.reason === reason.teamsRefused) notes.missions.push({ isSuccess: 2, failAgainstCount: 0 })
    expect(read).toEqual(notes)
    for (const { launchAttackSeqId, launchAttackRoleId } of read.stabs)
      expect(outcome.endings[launchAttackSeqId]).toMatchObject({ good: false, role: launchAttackRoleId })
    // Whatever side somebody ended on, the role keeps the name that was dealt.
    for (const [seat, { role }] of Object.entries(outcome.endings)) expect([seat, role]).toEqual([seat, end.roles[Number(seat)]])
    expect(end.status).toBe(phase.over)
  }
})

it('five refused teams have failed their mission, and nobody was stabbed', () => {
  const game = korvane({ talk: 'turns' })
  const stubborn: Game<Korvane> = {
    ...game,
    // Only the vote is replaced, and other moves stay the robot's own. With all 7 against, 14 is
    // not less than 7, so countVotes refuses each team until the fifth ends the game.
    robot: (state, seat, ...more) =>
      state.status === phase.vote ? { name: 'tmvote', given: { vote: '2' } } : game.robot(state, seat, ...more),
  }
  const { read, outcome } = written(stubborn, 7)
  expect([outcome.reason, read.votes.length, read.missions, read.stabs]).toEqual([
    reason.teamsRefused,
    5,
    [{ isSuccess: 2, failAgainstCount: 0 }],
    [],
  ])
})

/*
 * Checks which line a town hears when its status changes, first by calling announcementOf
 * directly, then through the quick room's own announcement. Each case builds two snapshots of the
 * same five seats, one before and one now, and compares only the text. What is told depends on the
 * difference between the two, so a mark present in both is old news. Seats count from 0 in the
 * data and from 1 in the text: seat 2 is read out as 3号.
 */
import '../../../tests/unit/browser'
import { expect, it } from 'vitest'
import { phase } from '../../../protocol/games/drovask'
import { phase as quickPhase } from '../../../protocol/games/quick'
import type { QuickStatus, StorytellerStatus, StoryPhase } from '../../../protocol/status'
import type { SeatGame } from '../../../protocol/records'
import { sampleSeat, sampleStatus } from '../../../tests/unit/sample'
import { quick } from '../quick/quick'
import { announcementOf } from './announcements'

const FIVE = [0, 1, 2, 3, 4]
const quiet: Partial<StoryPhase> = { foundDeadSeqIds: [], condemnedSeqId: '' }

/** A town of five in this phase; `marks` befell some of them. */
function town(status: number, data: Partial<StoryPhase> = {}, marks: Record<number, Partial<SeatGame>> = {}, voteTrue?: number[]) {
  const user = FIVE.map((seat) => sampleSeat(seat, marks[seat]))
  // The case's data is spread last, so it overrides the quiet defaults. Without voteTrue there is
  // no vote at all, which differs from a vote that nobody supported. The accused is seat 1
  // throughout.
  const game = { status, statusData: { ...quiet, ...data }, vote: voteTrue && { beVoteSeqId: 1, list: { voteTrue, voteFalse: [] } } }
  return sampleStatus({ game, userList: { userNum: 5, user } }) as StorytellerStatus
}
const dead = { isDie: 1 } as const
const executed = { isDie: 1, isExecuted: 1 } as const

// Rows list the status before and then the one now, while announcementOf takes them the other way
// round. A sentence takes half of the living, rounded up: five living need 3 votes, so one vote
// lacks 2, and with seat 4 dead, four living need only 2. For the quiet day, what counts is
// whether the condemned seat was already marked executed in the status before.
it.each([
  ['the dead of a night', town(phase.night), town(phase.day, { foundDeadSeqIds: [2, 4] }, { 2: dead, 4: dead }), '昨晚，3号、5号死亡'],
  ['a peaceful night', town(phase.night), town(phase.day), '昨晚是平安夜'],
  ['enough votes', town(phase.voting), town(phase.nominating, {}, {}, [0, 2, 3]), '3票，达到处决'],
  ['too few votes', town(phase.voting), town(phase.nominating, {}, {}, [0]), '1票，还差2票'],
  ['votes of a smaller town', town(phase.voting), town(phase.nominating, {}, { 4: dead }, [0, 2]), '2票，达到处决'],
  ['an execution, whenever it comes', town(phase.nominating), town(phase.nominating, {}, { 1: executed }), '2号被处决'],
  ['one more execution', town(phase.executing, {}, { 1: executed }), town(phase.executing, {}, { 1: executed, 3: executed }), '4号被处决'],
  ['a day that waits for one', town(phase.nominating), town(phase.executing), undefined],
  ['a day without one', town(phase.executing), town(phase.night), '今天无人被处决'],
  ['a day that spared somebody', town(phase.executing, { condemnedSeqId: 0 }), town(phase.night), '今天无人被处决'],
  ['a day that had one', town(phase.executing, { condemnedSeqId: 0 }, { 0: executed }), town(phase.night, {}, { 0: executed }), undefined],
  ['nothing new', town(phase.day, { foundDeadSeqIds: [2] }), town(phase.day, { foundDeadSeqIds: [2] }), undefined],
])('tells of %s', (_what, before, now, text) => expect(announcementOf(now, before)?.text).toBe(text))

// Columns are the phase before, the phase now, then data and marks. Those two go only into the
// status now, so each mark counts as fresh.
it.each([
  ['two who share the most votes', quickPhase.lastDiscussion, quickPhase.tied, { roundPkData: [3, 4] }, {}, '4号、5号票数相同'],
  ['a day without an execution', quickPhase.lastDiscussion, quickPhase.executing, {}, {}, '今天无人被处决'],
  ['a day that has one', quickPhase.lastDiscussion, quickPhase.executing, { roundExecutionSeqId: 1 }, { 1: executed }, '2号被处决'],
  ['a hunter who hits', quickPhase.discussion, quickPhase.discussion, {}, { 3: dead }, '4号中箭身亡'],
  ['a hunter who hits the last demon', quickPhase.discussion, quickPhase.over, {}, { 3: dead }, '4号中箭身亡'],
  [
    'somebody executed for a nomination',
    quickPhase.discussion,
    quickPhase.executing,
    { roundExecutionSeqId: 1 },
    { 1: executed },
    '2号被处决',
  ],
])('the quick room tells of %s', (_what, last, status, data, marks: Record<number, Partial<SeatGame>>, text) => {
  // Both snapshots start from these fields, so the one before holds no death, execution or tie;
  // the case's data replaces them in the later one.
  const none = { roundNightDieSeqId: '', roundExecutionSeqId: '', roundPkData: [] }
  // The helper builds a storyteller's status, so the quick room's fields and type have to be
  // forced through casts.
  const now = town(status, { ...none, ...data } as object, marks) as unknown as QuickStatus
  expect(quick.announcement!(now, town(last, none as object) as unknown as QuickStatus)?.text).toBe(text)
})

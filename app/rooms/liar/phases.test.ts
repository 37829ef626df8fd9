/*
 * Checks the sounds and tips of the liar's phases with a bare status. The player sits on seat 1,
 * seat 2 is out and the fourth is empty, which leaves two living.
 */
import { expect, it } from 'vitest'
import { phase } from '../../../protocol/games/liar'
import type { LiarStatus } from '../../../protocol/status'
import { cuesOf, tipOf } from './phases'

const seat = (seqId: number, isDie = 0) => ({ isEmpty: 0, userGame: { seqId, isDie } })
const status = (now: number, statusData: object = {}) =>
  ({
    game: { status: now, round: 1, curRoundLuckCard: 'K', statusData: { videoSeqId: '', lastProduceCount: 0, pile: 0, ...statusData } },
    user: seat(1),
    userList: { user: [seat(0), seat(1), seat(2, 1), { isEmpty: 1 }] },
  }) as unknown as LiarStatus

it('sounds once for each play and phase, and not at all for whoever just came in', () => {
  // Both statuses share phase and round; only the pile, grown from 0 to 2, makes this a new
  // moment.
  const turn = status(phase.turns)
  const played = status(phase.turns, { pile: 2, lastProduceCount: 2 })
  expect(cuesOf(played, turn)).toEqual(['_doc/gamehMusic/2K.mp3'])
  expect([cuesOf(played, played), cuesOf(played)]).toEqual([[], []])
  // One sound for each hand that is dealt.
  expect(cuesOf(status(phase.deal), status(phase.luck))).toHaveLength(2)
})

// Seats count from 0 but are called from 1, so seat 0 reads 1号. A questionResult other than 1 is a
// doubt that failed.
it('says whose turn it is, and who doubts whom', () => {
  expect(tipOf(status(phase.turns, { videoSeqId: 1 }))).toBe('轮到你出牌')
  expect(tipOf(status(phase.turns, { videoSeqId: 0 }))).toBe('1号玩家出牌')
  const challenge = { lanchSeqId: 0, acceptSeqId: 2, questionResult: 2 }
  expect([phase.challenge, phase.shot].map((now) => tipOf(status(now, { challenge })))).toEqual(['1号质疑3号', '1号质疑3号失败'])
})

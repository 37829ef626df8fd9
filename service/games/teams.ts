/*
 * Turns an ended game into the reply for one viewer, with both sides, their best seats and the
 * viewer's own gain.
 */
import type { TeamGameOver } from '../../protocol/status'
import type { Ended } from './game'

/** The result of a game of two sides, good and evil. */
export function teamOver({ result, endings, best = { good: -1, evil: -1 }, people, self, medals }: Ended): TeamGameOver {
  const side = (good: boolean) => {
    // Whoever has no ending, or one without a side, compares as undefined and lands in neither
    // list.
    const user = people.filter(({ userGame }) => endings[userGame.seqId]?.good === good)
    return { userNum: user.length, user }
  }
  return {
    gameResult: result,
    addExperience: self ? endings[self.userGame.seqId]!.experience : 0,
    user: self,
    medalCompleteList: medals,
    niceUser: side(true),
    badUser: side(false),
    niceMvpSeqId: best.good,
    badMvpSeqId: best.evil,
  }
}

/*
 * Ranks the seats from who is still living and from the order of `out`, then gives each place its
 * ending and experience. overdata works from those endings, looked up by seqId, and lists the
 * people with the best place first.
 */
import type { LiarOver } from '../../../protocol/status'
import { flag } from '../../api'
import { experienceFor } from '../experience'
import type { Ended, Ending, Outcome } from '../game'
import { type Liar, living } from './state'

/** The last one at the table is first, and who went out first is last. */

const EACH_PLACE = 2

export function outcome(state: Liar): Outcome {
  // With seat 1 living and `out` at [2, 0], places is [1, 0, 2], so the index gives the place and
  // places[0] the winner.
  const places = [...living(state), ...state.out.toReversed()]
  const ending = (at: number): Ending => {
    const won = at === 0
    const outlived = places.length - 1 - at
    return {
      role: 0,
      place: at + 1,
      won,
      alive: won,
      experience: experienceFor(places.length, { won }) + outlived * EACH_PLACE,
    }
  }
  return { result: places[0]!, counts: true, endings: Object.fromEntries(places.map((seat, at) => [seat, ending(at)])), story: state.story }
}

export function overdata({ endings, people, self, medals }: Ended): LiarOver {
  const endingOf = (seat: number) => endings[seat]!
  const ranked = people.toSorted((one, other) => endingOf(one.userGame.seqId).place! - endingOf(other.userGame.seqId).place!)
  // Without a self there is no own ending, and the experience sent is 0.
  const own = self && endingOf(self.userGame.seqId)
  return {
    gameResult: 1,
    bolSelfRank: flag(own?.won),
    addExperience: own?.experience ?? 0,
    user: self,
    medalCompleteList: medals,
    allUser: {
      user: ranked.map((entry) => ({
        ...entry,
        userGame: { ...entry.userGame, addExperience: endingOf(entry.userGame.seqId).experience },
      })),
    },
  }
}

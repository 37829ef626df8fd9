import { im, main } from '../endpoint'
import type { RedDotItem } from '../records'
import type { RewardPart } from '../rewards'

/** Red dots on what the player has not looked at yet. */
export const notification = {
  /** The dots of the level ladders answer with the rewards that wait there. */
  clearRedDot: main<{ id: number | string }, { data?: RewardPart[] }>('GET u/Clearreddot'),
  getAllRedDot: im<object, RedDotItem[]>('GET api/v1/records/reddot', { unsigned: true }),
}

/*
 * Pure conversions of one `Reward` into the field names that different replies and notices expect;
 * nothing is stored or changed here.
 */
import type { Reward, RewardEntry, Rewarded, RewardFound, RewardPart, RewardPicture } from '../../protocol/rewards'

/** Rewards under the names that each notice and list has for them. */

const counted = ({ kind, name, count }: Reward) => (kind === 'goods' && count === 1 ? name : `${name}×${count}`)

const TALL = 4
const PLAIN = 1
/**
 * `at` counts from 0 and `id` from 1, so this fits straight into `map`. `relation_time` has three
 * cases: no `days` gives an empty string, 0 gives 永久 because `||` passes over it, and 7 stays 7.
 */
export const asEntry = (reward: Reward, at: number): RewardEntry => ({
  id: at + 1,
  name: counted(reward),
  relation_type: reward.kind === 'goods' ? TALL : PLAIN,
  relation_thumb: reward.picture,
  relation_time: reward.days === undefined ? '' : reward.days || '永久',
})

export const asPicture = (reward: Reward): RewardPicture => ({ relation_source: reward.picture, relation_name: counted(reward) })

export const asPart = ({ picture, name, count }: Reward): RewardPart => ({
  relation_name: name,
  relation_thumb: picture,
  relation_count: count,
})

export const asFound = ({ picture, name, count }: Reward): RewardFound => ({
  resource_thumb: picture,
  resource_name: name,
  resource_count: count,
})

const taskKinds = { coins: 1, goods: 2, gift: 3 } as const
/**
 * Charm goes out as a bare count, without type, name or picture, so `taskKinds` needs no number
 * for it.
 */
export const asTaskReward = ({ kind, picture, name, count }: Reward): NonNullable<Rewarded['rewardList']>[number] =>
  kind === 'charm'
    ? { reward_charm: count }
    : { reward_type: taskKinds[kind], reward_name: name, reward_count: count, reward_thumb: picture }

/** A reward in words, for notices without pictures. */
export const asWords = (reward: Reward) => counted(reward) + (reward.days ? `（${reward.days}天）` : '')

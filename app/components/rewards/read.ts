import type { Reward, RewardEntry, Rewarded, RewardFound, RewardPicture } from '../../../protocol/rewards'

/** A reward as tiles and popups show it. */
export interface Shown extends Pick<Reward, 'name' | 'picture' | 'days'> {
  /** Where the name doesn't say how many. */
  count?: number
  /** It was put on at once. */
  worn?: boolean
}

// Every notice and list has names of its own for what it brings. Here they end.

export const fromEntry = (entry: Omit<RewardEntry, 'id' | 'relation_type'> & { equip?: boolean }): Shown => ({
  name: entry.name,
  picture: entry.relation_thumb,
  days: entry.relation_time === '永久' ? 0 : Number(entry.relation_time) || undefined,
  worn: entry.equip,
})

export const fromPicture = ({ relation_name, relation_source }: RewardPicture): Shown => ({ name: relation_name, picture: relation_source })

export const fromFound = ({ resource_name = '', resource_thumb, resource_count }: RewardFound): Shown => ({
  name: resource_name,
  picture: resource_thumb,
  count: resource_count,
})

const charm = (count: number): Shown => ({ name: '魅力', picture: '/static/art/heart.svg', count })
const kinds: Record<number, Pick<Shown, 'name'> & Partial<Shown>> = {
  1: { name: '钻石', picture: '/static/art/diamond.svg' },
  2: { name: '装扮' },
  3: { name: '礼物' },
  4: { name: '金钻', picture: '/static/art/gold-diamond.svg' },
}
const ofKind = (type: number, count = 1, picture = '', name = kinds[type]?.name ?? ''): Shown => ({ picture, ...kinds[type], name, count })

/** What a task or a chest brings. The list says all of it; without one the single fields do. */
export function fromTask(task: Rewarded): Shown[] {
  if (task.rewardList?.length)
    return task.rewardList.flatMap(({ reward_charm = 0, reward_type, reward_name, reward_count, reward_thumb }) => [
      ...(reward_charm > 0 ? [charm(reward_charm)] : []),
      ...(reward_type ? [ofKind(reward_type, reward_count, reward_thumb, reward_name)] : []),
    ])
  const { rewardCharm = 0, rewardDiamonds = 0, reward_thumb, reward_relation_count } = task
  const type = Number(task.reward_type)
  return [
    ...(rewardCharm > 0 ? [charm(rewardCharm)] : []),
    ...(rewardDiamonds > 0 ? [ofKind(1, rewardDiamonds)] : []),
    ...(type === 2 || type === 3 ? [ofKind(type, reward_relation_count, reward_thumb)] : []),
  ]
}

/** What somebody is given, whatever it is for. */
export interface Reward {
  kind: 'coins' | 'charm' | 'gift' | 'goods'
  picture: string
  name: string
  /** How many. */
  count: number
  /** Until it runs out; 0 stays for good. What can't run out has none. */
  days?: number
}

// The names under which rewards travel

/** What a level or a contest brings, and what one can wear of it. */
export interface RewardEntry {
  id: number
  name: string
  /** 3 and 4 are tall pictures. */
  relation_type: number
  relation_thumb: string
  /** Days, or "永久". */
  relation_time: number | string
}

/** What a day of signing in or a gift pack brings. */
export interface RewardPicture {
  relation_source: string
  relation_name: string
}

/** What a level brings to whoever taps its dot. */
export interface RewardPart {
  relation_name: string
  relation_thumb: string
  relation_count: number
}

/** What a chest held. */
export interface RewardFound {
  resource_thumb: string
  resource_name: string
  resource_count: number
}

/** What a task or a chest gives, as a list or flat. Kinds: 1 diamonds, 2 goods, 3 gift, 4 gold diamonds. */
export interface Rewarded {
  rewardList?: { reward_type?: 1 | 2 | 3 | 4; reward_name?: string; reward_count?: number; reward_thumb?: string; reward_charm?: number }[]
  rewardCharm?: number
  rewardDiamonds?: number
  reward_type?: 2 | 3
  reward_thumb?: string
  reward_relation_count?: number
}

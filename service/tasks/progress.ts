import { type Account, accountOf } from '../accounts/account'
import { followersOf, onFollow } from '../accounts/follows'
import { type Feat, featsOf, onFeat } from '../feats/feats'
import { hasPaid } from '../money/orders'

/** What tasks count: what somebody has done since a day, or ever since day 0. */
interface Deed {
  /** It grows with any of these. */
  feats: readonly Feat[]
  count(account: Account, from: number): number
}
const from = (...feats: Feat[]): Deed => ({
  feats,
  count: ({ uId }, day) => feats.reduce((sum, feat) => sum + featsOf(uId, feat, day), 0),
})

const deeds = {
  /** Whoever asks is here. */
  came: { feats: [], count: () => 1 },
  /** Whoever tells a story has played it, too. */
  played: from('played', 'told'),
  won: from('won'),
  told: from('told'),
  gave: from('gave'),
  wrote: from('wrote'),
  shared: from('shared'),
  brought: from('brought'),
  /** Orders are older than what is counted of them. */
  recharged: { feats: ['recharged'], count: (account) => Number(hasPaid(account)) },
  boughtLuckyBag: from('boughtLuckyBag'),
  fans: { feats: [], count: ({ uId }) => followersOf(uId).size },
} satisfies Record<string, Deed>

export interface Goal {
  deed: keyof typeof deeds
  times: number
}

export const progressOf = (account: Account, { deed, times }: Goal, day: number) => Math.min(times, deeds[deed].count(account, day))

/** What no feat counts may have been reached at any time. */
const growsWith =
  (feat?: Feat) =>
  ({ deed }: Goal) => {
    const { feats }: Deed = deeds[deed]
    return !feats.length || (feat !== undefined && feats.includes(feat))
  }

/** Tells whenever somebody may have come closer to goals, and to which. Robots have none. */
export function onProgress(listener: (account: Account, isCloser: (goal: Goal) => boolean) => void) {
  const tell = (account: Account | undefined, feat?: Feat) => account && !account.robot && listener(account, growsWith(feat))
  for (const feat of new Set(Object.values<Deed>(deeds).flatMap(({ feats }) => feats))) onFeat(feat, (account) => tell(account, feat))
  onFollow((_fan, followed = '') => tell(accountOf(followed)))
}

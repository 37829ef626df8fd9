import { activity } from '../../protocol/endpoints/activity'
import { user } from '../../protocol/endpoints/user'
import type { Account } from '../accounts/account'
import { Refusal, serve } from '../api'
import { addFeat } from '../feats/feats'
import { dayOf } from '../time'
import { hasClaimed, once } from './once'
import { give } from './rewards'

/** Whoever tells others of the app is thanked: once with a heap of diamonds, and a little every day. */
const FIRST = 'first share'
export const mayShare = (account: Account) => !hasClaimed(account, FIRST)

serve(activity.getSharebonus, (_given, { account }) => {
  if (!once(account, FIRST, () => give(account, { coins: 500 }, 'share'))) throw new Refusal('已经领过啦')
  return {}
})

serve(user.reportShare, (_given, { account }) => {
  addFeat(account, 'shared', {})
  once(account, `share ${dayOf()}`, () => give(account, { flower: 2 }, 'share'), true)
  return {}
})

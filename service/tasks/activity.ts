import type { Account } from '../accounts/account'
import { hasClaimed } from '../rewards/once'
import { dayOf } from '../time'
import { daily } from './table'

export const idToday = (key: string) => `d${dayOf()}-${key}`

/** The activity of the day. Its points come as their tasks are claimed. */
export const activityOf = (account: Account) =>
  daily.reduce((sum, { key, points = 0 }) => sum + (hasClaimed(account, idToday(key)) ? points : 0), 0)

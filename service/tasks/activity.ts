import type { Account } from '../accounts/account'
import { has } from '../rewards/once'
import { dayOf } from '../time'
import { daily } from './table'

export const idToday = (key: string) => `d${dayOf()}-${key}`

/** The activity of the day. Its points come as their tasks are claimed. */
export const activityOf = (account: Account) =>
  daily.reduce((sum, { key, points = 0 }) => sum + (has(account, idToday(key)) ? points : 0), 0)

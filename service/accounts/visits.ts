import { together } from '../database'
import { dayOf } from '../time'
import { type Account, changeAccount } from './account'

type Listener = (account: Account, today: number) => void
const listeners: Listener[] = []
/** Tells of everybody's first look at the home page on a day, also when their phone has been there since yesterday. */
export const onVisit = (listener: Listener) => void listeners.push(listener)

/** Notes that somebody is here, and tells of the first time on a day. */
export function greet(account: Account, today = dayOf()) {
  if (account.visited === today) return
  together(() => {
    changeAccount(account, { visited: today })
    for (const listener of listeners) listener(account, today)
  })
}

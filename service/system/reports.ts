import { statistics } from '../../protocol/endpoints/statistics'
import { user } from '../../protocol/endpoints/user'
import type { Account } from '../accounts/account'
import { Limit } from '../accounts/limits'
import { Refusal, serve } from '../api'
import { db, run } from '../database'
import { readFields } from '../json'
import { DAY, dateOf, HOUR } from '../time'

db.exec('create table if not exists usage (day text not null, event text not null, count integer not null, primary key (day, event))')

const events = new Limit(1000, DAY)

/** How often something was done on a day. Who did it is not kept. */
serve(statistics.submit, ({ json = '' }, { account }) => {
  events.spend(account.uId)
  const { event } = readFields(json)
  if (typeof event !== 'string' || !event || event.length > 60) throw new Refusal('无法识别')
  run('insert into usage values (?, ?, 1) on conflict do update set count = count + 1', dateOf(), event)
  return {}
})

const reports = new Limit(20, HOUR)

/** Tells whoever runs the service what went wrong on a phone. One phone doesn't fill the log. */
export function passOn({ uId }: Account, what: string, error: string) {
  reports.spend(uId)
  console.warn(what, JSON.stringify(error.slice(0, 500)))
}

serve(user.sendErrorMsg, ({ error = '' }, { account }) => {
  passOn(account, 'A phone reports:', error)
  return {}
})

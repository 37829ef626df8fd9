import { statistics } from '../../protocol/endpoints/statistics'
import { user } from '../../protocol/endpoints/user'
import { Refusal, serve } from '../api'
import { db, run } from '../database'
import { readFields } from '../json'

db.exec('create table if not exists usage (day text not null, event text not null, count integer not null, primary key (day, event))')

/** How often something was done on a day. Who did it is not kept. */
serve(statistics.submit, ({ json = '' }) => {
  const { event } = readFields(json)
  if (typeof event !== 'string' || !event || event.length > 60) throw new Refusal('无法识别')
  const day = new Date().toISOString().slice(0, 10)
  run('insert into usage values (?, ?, 1) on conflict do update set count = count + 1', day, event)
  return {}
})

/** What went wrong on a phone, for whoever runs the service. */
serve(user.sendErrorMsg, ({ error = '' }) => {
  console.warn('A phone reports:', JSON.stringify(error.slice(0, 500)))
  return {}
})

import type { Account } from '../accounts/account'
import { db, forget, row, run, together, upgrade } from '../database'

/** What a player can have one time only. */
db.exec(`create table if not exists claims (
  uId text not null references accounts on delete cascade,
  what text not null,
  primary key (uId, what)
)`)
// What belongs to a day has a date. The rest is never forgotten.
upgrade('claims', 'alter table claims add column at integer')
forget('delete from claims where at < ?', 60)

/** Whether a player has had what `once` gives. */
export const hasClaimed = ({ uId }: Account, what: string) =>
  row('select 1 from claims where uId = ? and what = ?', uId, what) !== undefined

/**
 * Does this for a player the first time that it is asked for, and never again. Answers whether it was the first time. What nobody can
 * ask for any more after its day is `ofDay`.
 */
export const once = (account: Account, what: string, work: () => void, ofDay = false) =>
  together(() => {
    const { changes } = run('insert or ignore into claims values (?, ?, ?)', account.uId, what, ofDay ? Date.now() : null)
    if (changes) work()
    return changes > 0
  })

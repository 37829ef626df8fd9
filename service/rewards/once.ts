import type { Account } from '../accounts/account'
import { db, row, run, together } from '../database'

/** What a player can have one time only. */
db.exec(`create table if not exists claims (
  uId text not null references accounts on delete cascade,
  what text not null,
  primary key (uId, what)
)`)

export const has = ({ uId }: Account, what: string) => row('select 1 from claims where uId = ? and what = ?', uId, what) !== undefined

/** Does this for a player the first time that it is asked for, and never again. Answers whether it was the first time. */
export const once = (account: Account, what: string, work: () => void) =>
  together(() => {
    const { changes } = run('insert or ignore into claims values (?, ?)', account.uId, what)
    if (changes) work()
    return changes > 0
  })

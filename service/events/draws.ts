import type { Account } from '../accounts/account'
import { db, row, run } from '../database'
import { dayOf } from '../time'

/** How often somebody may still turn the wheels of the lucky bags. Free draws end with their day, those that were paid for stay. */
db.exec(`create table if not exists draws (
  uId text primary key references accounts on delete cascade,
  day integer not null default 0,
  free integer not null default 0,
  paid integer not null default 0 check (paid >= 0)
)`)

const heldBy = ({ uId }: Account) => {
  const { day = 0, free = 0, paid = 0 } = row<{ day: number; free: number; paid: number }>('select * from draws where uId = ?', uId) ?? {}
  return { free: day === dayOf() ? free : 0, paid }
}
const keep = ({ uId }: Account, { free, paid }: { free: number; paid: number }) =>
  run('insert or replace into draws (uId, day, free, paid) values (?, ?, ?, ?)', uId, dayOf(), free, paid)

export const drawsOf = (account: Account) => {
  const { free, paid } = heldBy(account)
  return free + paid
}

export function addDraws(account: Account, more: { free?: number; paid?: number }) {
  const { free, paid } = heldBy(account)
  keep(account, { free: free + (more.free ?? 0), paid: paid + (more.paid ?? 0) })
}

/** Uses up a draw, a free one before those that stay. */
export function takeDraw(account: Account) {
  const { free, paid } = heldBy(account)
  keep(account, free ? { free: free - 1, paid } : { free, paid: paid - 1 })
}

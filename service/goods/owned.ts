import { type Account, changeAccount } from '../accounts/account'
import { db, run } from '../database'
import { goodsTable } from './priceList'
import { DAY } from '../time'

/** What players own from the table of goods, by the name of its picture. `until` is 0 for good. */
db.exec(`create table if not exists owned (
  uId text not null references accounts on delete cascade,
  goods text not null,
  until integer not null,
  primary key (uId, goods)
)`)

/** Hands something over for some days, or for good without a number. Whoever wears no frame puts a new one on at once. */
export function own(account: Account, picture: string, days = 0) {
  const goods = goodsTable.find((known) => known.picture === picture)
  if (!goods) throw new Error(`There are no goods called ${picture}`)
  const now = Date.now()
  // More days come on top of those that are left, and nothing takes away what is owned for good.
  const longer = 'case when min(until, excluded.until) = 0 then 0 else excluded.until + max(until - ?, 0) end'
  run(`insert into owned values (?, ?, ?) on conflict do update set until = ${longer}`, account.uId, picture, days && now + days * DAY, now)
  if (goods.kind === 'frame' && !account.frame) changeAccount(account, { frame: `/goods/${picture}.svg` })
}

/*
 * Keeps a count of each gift per account in a table, raises or lowers it in single statements, and
 * lists what is left as gift records for phones.
 */
import type { BagGift } from '../../protocol/endpoints/game'
import type { Account } from '../accounts/account'
import { Refusal } from '../api'
import { db, rows, run } from '../database'
import { catalogue } from './catalogue'

/** Gifts that players have won and not yet given, by the name of their picture. */
db.exec(`create table if not exists bags (
  uId text not null references accounts on delete cascade,
  gift text not null,
  count integer not null check (count >= 0),
  primary key (uId, gift)
)`)

/**
 * A gift already held adds to its row: 2 held and 3 more make 5.
 */
export const putInBag = ({ uId }: Account, gift: string, count: number) =>
  void run('insert into bags values (?, ?, ?) on conflict do update set count = count + excluded.count', uId, gift, count)

export function takeFromBag({ uId }: Account, gift: string, count: number) {
  // The update itself compares the count, so asking for 3 of 2 changes no row and is refused
  // below.
  const { changes } = run('update bags set count = count - ? where uId = ? and gift = ? and count >= ?', count, uId, gift, count)
  if (!changes) throw new Refusal('背包里的礼物不够了')
}

export function bagOf({ uId }: Account): BagGift[] {
  const held = new Map(
    rows<{ gift: string; count: number }>('select gift, count from bags where uId = ? and count > 0', uId).map(({ gift, count }) => [
      gift,
      count,
    ]),
  )
  // Walking the catalogue sets the order and drops gifts whose picture isn't in it.
  return catalogue.flatMap(({ row, gift }) => {
    const surplus_num = held.get(row.picture)
    return surplus_num ? [{ ...gift, surplus_num, time_show: '永久' }] : []
  })
}

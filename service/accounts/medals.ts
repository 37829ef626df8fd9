import type { AccountId, UserMedal } from '../../protocol/records'
import { db, onRollback, rows, run } from '../database'

/** The medals that people wear on their profiles, newest first. */
db.exec(`create table if not exists medals (
  uId text not null references accounts on delete cascade,
  medal text not null,
  level integer not null,
  at integer not null,
  primary key (uId, medal)
)`)

/** Every seat of every room shows them, so each list is read once and stays the same object until it changes. */
const lists = new Map<AccountId, UserMedal>()

export function medalsOf(uId: AccountId): UserMedal {
  const known = lists.get(uId)
  if (known) return known
  const held = rows<{ medal: string; level: number }>('select medal, level from medals where uId = ? order by at desc', uId)
  const list = { achievedMedal: held.map(({ medal, level }) => ({ medalPic: `/medal/${medal}.svg`, medalLevel: level })) }
  lists.set(uId, list)
  return list
}

export function setMedal(uId: AccountId, medal: string, level: number) {
  run('insert or replace into medals values (?, ?, ?, ?)', uId, medal, level, Date.now())
  lists.delete(uId)
  onRollback(() => lists.delete(uId))
}

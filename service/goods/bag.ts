import type { Account } from '../accounts/account'
import { db, forget, rows, run, together, upgrade } from '../database'
import { DAY } from '../time'

/** What players hold in pieces until they use them up: gifts to give, and cards, by the name of their picture. */
db.exec(`create table if not exists bags (
  uId text not null references accounts on delete cascade,
  gift text not null,
  count integer not null check (count >= 0),
  primary key (uId, gift)
)`)
// Some run out. Those of one day are counted together; 0 stays for good.
upgrade(
  'bags',
  `alter table bags rename to bagsBefore;
   create table bags (
     uId text not null references accounts on delete cascade,
     thing text not null,
     until integer not null,
     count integer not null check (count > 0),
     primary key (uId, thing, until)
   ) without rowid;
   insert into bags select uId, gift, 0, count from bagsBefore where count > 0;
   drop table bagsBefore`,
)
// Not at once: a clock that was ahead for a while may have ended them too early.
forget('delete from bags where until > 0 and until < ?', 90)

export function putInBag({ uId }: Account, thing: string, count: number, days = 0) {
  const until = days && Date.now() + days * DAY
  run('insert into bags values (?, ?, ?, ?) on conflict do update set count = count + excluded.count', uId, thing, until, count)
}

interface Pieces {
  thing: string
  count: number
  /** When the first of them runs out; 0 for never. */
  until: number
}
const valid = 'uId = ? and (until = 0 or until > ?)'
const soonest = 'order by until = 0, until'

/** What is in somebody's bag, each thing once. */
export function bagOf({ uId }: Account): Pieces[] {
  const found = new Map<string, Pieces>()
  for (const { thing, until, count } of rows<Pieces>(`select thing, until, count from bags where ${valid} ${soonest}`, uId, Date.now())) {
    const known = found.get(thing)
    if (known) known.count += count
    else found.set(thing, { thing, until, count })
  }
  return [...found.values()]
}

export const countOf = (account: Account, thing: string) => bagOf(account).find((held) => held.thing === thing)?.count ?? 0

/** Uses some up, those that run out first before the others. Answers whether there were enough. */
export function takeFromBag(account: Account, thing: string, count: number): boolean {
  if (countOf(account, thing) < count) return false
  const { uId } = account
  together(() => {
    let left = count
    const held = rows<Pieces>(`select until, count from bags where ${valid} and thing = ? ${soonest}`, uId, Date.now(), thing)
    for (const pieces of held) {
      const taken = Math.min(left, pieces.count)
      left -= taken
      const which = [uId, thing, pieces.until]
      if (taken === pieces.count) run('delete from bags where uId = ? and thing = ? and until = ?', ...which)
      else if (taken) run('update bags set count = count - ? where uId = ? and thing = ? and until = ?', taken, ...which)
    }
  })
  return true
}

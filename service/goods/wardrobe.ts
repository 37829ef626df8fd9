import type { AccountId } from '../../protocol/records'
import { type Account, accountOf, changeAccount } from '../accounts/account'
import { db, forget, onRollback, row, rows, run, upgrade } from '../database'
import { DAY } from '../time'
import { every } from '../trouble'
import { type GoodsRow, goodsTable } from './priceList'

/** What players own from the table of goods and can wear, by the name of its picture. `until` is 0 for good. */
db.exec(`create table if not exists owned (
  uId text not null references accounts on delete cascade,
  goods text not null,
  until integer not null,
  primary key (uId, goods)
)`)
upgrade('owned', 'create index ownedUntil on owned (until) where until > 0')

export const goodsCalled = (picture: string): GoodsRow => {
  const found = goodsTable.find((known) => known.picture === picture)
  if (!found) throw new Error(`There are no goods called ${picture}`)
  return found
}

const isOver = (until: number, now = Date.now()) => until > 0 && until <= now

/** Everything that somebody has, what ran out lately included. */
export const wardrobeOf = ({ uId }: Account) =>
  rows<{ goods: string; until: number }>('select goods, until from owned where uId = ? order by rowid desc', uId)

/** Until when somebody has this; nothing where they never had it or it has run out. */
export function ownsUntil({ uId }: Account, picture: string): number | undefined {
  const found = row<{ until: number }>('select until from owned where uId = ? and goods = ?', uId, picture)
  return found && !isOver(found.until) ? found.until : undefined
}

const listeners: ((account: Account) => void)[] = []
/** Tells whenever somebody has got something to wear. */
export const onOwned = (listener: (account: Account) => void) => void listeners.push(listener)

/** Every change in a room asks what its host can put on, so it is read once, until something comes or runs out. */
const wearable = new Map<AccountId, ReadonlySet<string>>()

/** What somebody can put on now. */
export function ownedBy(account: Account): ReadonlySet<string> {
  const known = wearable.get(account.uId)
  if (known) return known
  const found = new Set(wardrobeOf(account).flatMap(({ goods, until }) => (isOver(until) ? [] : goods)))
  wearable.set(account.uId, found)
  return found
}

/** Hands something over for some days, or for good without a number. */
export function own(account: Account, picture: string, days = 0) {
  goodsCalled(picture)
  const now = Date.now()
  // More days come on top of those that are left, and nothing takes away what is owned for good.
  const longer = 'case when min(until, excluded.until) = 0 then 0 else excluded.until + max(until - ?, 0) end'
  run(`insert into owned values (?, ?, ?) on conflict do update set until = ${longer}`, account.uId, picture, days && now + days * DAY, now)
  wearable.delete(account.uId)
  onRollback(() => wearable.delete(account.uId))
  listeners.forEach((tell) => tell(account))
}

/** One of each kind: the account names it, frames by their picture's address. */
type Wearable = Exclude<GoodsRow['kind'], 'card'>
const named = (kind: Wearable, picture: string) => (kind === 'frame' ? `/goods/${picture}.svg` : picture)

export function isWorn(account: Account, picture: string) {
  const { kind } = goodsCalled(picture)
  return kind !== 'card' && account[kind] === named(kind, picture)
}

/** Puts on what somebody owns; another one of its kind comes off. */
export function wear(account: Account, picture: string) {
  const { kind } = goodsCalled(picture)
  if (kind !== 'card') changeAccount(account, { [kind]: named(kind, picture) })
}
export function takeOff(account: Account, picture: string) {
  const { kind } = goodsCalled(picture)
  if (kind !== 'card' && isWorn(account, picture)) changeAccount(account, { [kind]: '' })
}

let looked = 0
/** Takes off what has run out, whoever wears it and wherever they are. */
export function takeOffOld(now = Date.now()) {
  // A clock that was set back may have missed some.
  const since = looked > now ? 0 : looked
  const over = rows<{ uId: string; goods: string }>('select uId, goods from owned where until > ? and until <= ?', since, now)
  for (const { uId, goods } of over) {
    wearable.delete(uId)
    takeOff(accountOf(uId)!, goods)
  }
  // Only now: what a full disk has kept on is looked for again.
  looked = now
}
takeOffOld()
every(1000, 'Taking off what has run out', takeOffOld)
// Only then can it be forgotten; until then it is easily bought again.
forget('delete from owned where until > 0 and until < ?', 90)

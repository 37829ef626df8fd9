/*
 * Stores who follows whom in a table and answers from two maps laid over it, one for each
 * direction. A question fills a person's set from the table once; follow and unfollow write the
 * table first, then patch the sets already loaded, then tell the listeners. A rollback drops the
 * touched sets. An account that says farewell loses its ties both ways through the same unfollow,
 * so listeners hear of each one.
 */
import type { AccountId } from '../../protocol/records'
import { db, onRollback, rows, run } from '../database'
import { onFarewell } from './account'

// The follow and fan lists in people.ts page by this table's rowid, so it can't become a `without
// rowid` table.
db.exec('create table if not exists follows (uId text not null, otherId text not null, at integer not null, primary key (uId, otherId))')

db.exec('create index if not exists followersOf on follows (otherId, at)')

type People = Map<AccountId, Set<AccountId>>
/** Kept in memory from the first question on, both ways round: every seat of every room asks who follows whom. */
const following: People = new Map()
const followers: People = new Map()

function read(kept: People, uId: AccountId, sql: string): ReadonlySet<AccountId> {
  const known = kept.get(uId)
  if (known) return known
  const found = new Set(rows<{ uId: AccountId }>(sql, uId).map((other) => other.uId))
  kept.set(uId, found)
  return found
}
export const followedBy = (uId: AccountId) => read(following, uId, 'select otherId as uId from follows where uId = ? order by at')
export const followersOf = (uId: AccountId) => read(followers, uId, 'select uId from follows where otherId = ? order by at')

/** What the disk takes back is read from there again. */
const readAnew = (uId: AccountId, otherId: AccountId) =>
  onRollback(() => {
    following.delete(uId)
    followers.delete(otherId)
  })

type Listener = (uId: AccountId, followed?: AccountId) => void
const listeners: Listener[] = []
/** Tells whenever somebody follows another, and whom, or no longer. */
export const onFollow = (listener: Listener) => void listeners.push(listener)

export function follow(uId: AccountId, otherId: AccountId) {
  run('insert or ignore into follows values (?, ?, ?)', uId, otherId, Date.now())
  // A set not loaded yet is left alone: its first question finds the new row in the table. Adding
  // at the end keeps the order by time.
  following.get(uId)?.add(otherId)
  followers.get(otherId)?.add(uId)
  readAnew(uId, otherId)
  listeners.forEach((tell) => tell(uId, otherId))
}

export function unfollow(uId: AccountId, otherId: AccountId) {
  run('delete from follows where uId = ? and otherId = ?', uId, otherId)
  following.get(uId)?.delete(otherId)
  followers.get(otherId)?.delete(uId)
  readAnew(uId, otherId)
  listeners.forEach((tell) => tell(uId))
}

onFarewell(({ uId }) => {
  // This loops over the live set that unfollow deletes from, which a JavaScript Set allows: the
  // entries still to come are visited all the same.
  for (const otherId of followedBy(uId)) unfollow(uId, otherId)
  for (const fan of followersOf(uId)) unfollow(fan, uId)
})

import { game } from '../../protocol/endpoints/game'
import type { AccountId } from '../../protocol/records'
import { Refusal, serve } from '../api'
import { db, onRollback, rows, run } from '../database'
import { onFarewell } from './account'
import { whoElse } from './whoIs'

db.exec('create table if not exists follows (uId text not null, otherId text not null, at integer not null, primary key (uId, otherId))')

/** Kept in memory, both ways round: every seat of every room asks who follows whom. */
const following = new Map<AccountId, Set<AccountId>>()
const followers = new Map<AccountId, Set<AccountId>>()

const setOf = (of: Map<AccountId, Set<AccountId>>, uId: AccountId) => {
  const known = of.get(uId)
  if (known) return known
  const fresh = new Set<AccountId>()
  of.set(uId, fresh)
  return fresh
}
const remember = (uId: AccountId, otherId: AccountId) => {
  setOf(following, uId).add(otherId)
  setOf(followers, otherId).add(uId)
}
for (const { uId, otherId } of rows<{ uId: AccountId; otherId: AccountId }>('select uId, otherId from follows order by at'))
  remember(uId, otherId)

const nobody: ReadonlySet<AccountId> = new Set()
export const followedBy = (uId: AccountId): ReadonlySet<AccountId> => following.get(uId) ?? nobody
export const followersOf = (uId: AccountId): ReadonlySet<AccountId> => followers.get(uId) ?? nobody

type Listener = (uId: AccountId, followed?: AccountId) => void
const listeners: Listener[] = []
/** Tells whenever somebody follows another, and whom, or no longer. */
export const onFollow = (listener: Listener) => void listeners.push(listener)

export function follow(uId: AccountId, otherId: AccountId) {
  run('insert or ignore into follows values (?, ?, ?)', uId, otherId, Date.now())
  remember(uId, otherId)
  listeners.forEach((tell) => tell(uId, otherId))
}

function unfollow(uId: AccountId, otherId: AccountId) {
  run('delete from follows where uId = ? and otherId = ?', uId, otherId)
  following.get(uId)?.delete(otherId)
  followers.get(otherId)?.delete(uId)
  onRollback(() => remember(uId, otherId))
  listeners.forEach((tell) => tell(uId))
}

onFarewell(({ uId }) => {
  for (const otherId of followedBy(uId)) unfollow(uId, otherId)
  for (const fan of followersOf(uId)) unfollow(fan, uId)
})

serve(game.flaction, ({ yUId, actionType }, { account }) => {
  const other = whoElse(yUId, account)
  if (actionType === 'add') follow(account.uId, other.uId)
  else if (actionType === 'del') unfollow(account.uId, other.uId)
  else throw new Refusal('暂不支持该操作')
  return {}
})

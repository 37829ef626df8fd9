import { CUSTOMER_SERVICE } from '../../protocol/people'
import type { AccountId } from '../../protocol/records'
import { db, row, run } from '../database'
import { type Account, onFarewell } from './account'

/** Who wants to hear nothing more of whom. */
db.exec('create table if not exists blocks (uId text not null, otherId text not null, at integer not null, primary key (uId, otherId))')

export const hasBlocked = (uId: AccountId, otherId: AccountId) =>
  Boolean(row('select 1 from blocks where uId = ? and otherId = ?', uId, otherId))

export function setBlocked(uId: AccountId, otherId: AccountId, holds: boolean) {
  if (holds) run('insert or ignore into blocks values (?, ?, ?)', uId, otherId, Date.now())
  else run('delete from blocks where uId = ? and otherId = ?', uId, otherId)
}

onFarewell(({ uId }) => void run('delete from blocks where ? in (uId, otherId)', uId))

const isChild = ({ young }: Account) => young === 1

/**
 * Whether what one person sends to another outside a room arrives there: messages, pictures, gifts, invitations, word of a follow.
 * Who is in teenager mode hears from the customer service alone, and writes to nobody else. The sender never learns the reason.
 */
export function reaches(from: Account, to: Account): boolean {
  if ([from, to].some(({ korvaneId }) => korvaneId === CUSTOMER_SERVICE)) return true
  return !isChild(from) && !isChild(to) && !hasBlocked(to.uId, from.uId)
}

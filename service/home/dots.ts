import { notification } from '../../protocol/endpoints/notification'
import type { RedDotItem, Seconds } from '../../protocol/records'
import { serve } from '../api'
import type { Account } from '../accounts/account'
import { db, row, rows, run } from '../database'
import { banners } from './banners'

/** One dot for each thing that a player may look at. A seen one stays here, so that it does not come up again by itself. */
db.exec(`create table if not exists redDots (
  id integer primary key,
  uId text not null,
  type integer not null,
  relationIds text not null default '',
  disableTime integer not null default 0,
  seen integer not null default 0,
  unique (uId, type, relationIds)
)`)

interface Dot {
  /** The feature, and the thing of it that is new. */
  type: number
  about?: number | string
  /** The dot goes by itself at this time. */
  until?: Seconds
}

const item = ({ korvaneId }: Account) => (dot: { id: number; type: number; relationIds: string; disableTime: number }): RedDotItem => ({
  id: dot.id,
  type: dot.type,
  user_id: korvaneId,
  relation_ids: dot.relationIds,
  disable_time: dot.disableTime,
})

const COLUMNS = 'id, type, relationIds, disableTime'
const BANNERS = 7

/** Marks something for a player; what was seen before is new again. */
export function addRedDot(account: Account, { type, about = '', until = 0 }: Dot): RedDotItem {
  run(
    `insert into redDots (uId, type, relationIds, disableTime) values (?, ?, ?, ?)
     on conflict do update set seen = 0, disableTime = excluded.disableTime`,
    account.uId,
    type,
    String(about),
    until,
  )
  return item(account)(
    row(`select ${COLUMNS} from redDots where uId = ? and type = ? and relationIds = ?`, account.uId, type, String(about))!,
  )
}

/** Everything this player has not looked at. A banner counts from the day it is hung up. */
export function dotsOf(account: Account): RedDotItem[] {
  for (const { pic_id } of banners) {
    run('insert or ignore into redDots (uId, type, relationIds) values (?, ?, ?)', account.uId, BANNERS, String(pic_id))
  }
  const now = Math.floor(Date.now() / 1000)
  return rows<Parameters<ReturnType<typeof item>>[0]>(
    `select ${COLUMNS} from redDots where uId = ? and seen = 0 and (disableTime <= 0 or disableTime > ?) order by id`,
    account.uId,
    now,
  ).map(item(account))
}

serve(notification.getAllRedDot, (_params, { account }) => dotsOf(account))

serve(notification.clearRedDot, ({ id }, { account }) => {
  run('update redDots set seen = 1 where id = ? and uId = ?', Number(id) || 0, account.uId)
  return {}
})

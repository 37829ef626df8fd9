import { notification } from '../../protocol/endpoints/notification'
import type { RedDotItem } from '../../protocol/records'
import type { Account } from '../accounts/account'
import { serve } from '../api'
import { db, rows, run } from '../database'
import { onArrival, tell } from '../socket'
import { banners } from './banners'

/** One dot for each thing that a player may look at. A seen one stays here, so that it never comes up again by itself. */
db.exec(`create table if not exists redDots (
  id integer primary key,
  uId text not null,
  type integer not null,
  about text not null,
  seen integer not null default 0,
  unique (uId, type, about)
)`)

/** The feature that a banner belongs to. */
const BANNERS = 7

/** Everything this player has not looked at. A banner is new to everybody until they tap it. */
function dotsOf({ uId, korvaneId }: Account): RedDotItem[] {
  for (const { pic_id } of banners) run('insert or ignore into redDots (uId, type, about) values (?, ?, ?)', uId, BANNERS, String(pic_id))
  return rows<{ id: number; type: number; about: string }>(
    'select id, type, about from redDots where uId = ? and seen = 0 order by id',
    uId,
  ).map(({ id, type, about }) => ({ id, type, user_id: korvaneId, relation_ids: about, disable_time: 0 }))
}

serve(notification.getAllRedDot, (_params, { account }) => dotsOf(account))

serve(notification.clearRedDot, ({ id }, { account }) => {
  run('update redDots set seen = 1 where id = ? and uId = ?', Number(id) || 0, account.uId)
  return {}
})

onArrival((account) => {
  const dots = dotsOf(account)
  if (dots.length) tell(account.uId, 'redDotEvent', dots)
})

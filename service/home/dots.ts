import { dots, type DotType } from '../../protocol/dots'
import { notification } from '../../protocol/endpoints/notification'
import type { RedDotItem } from '../../protocol/records'
import type { Reward } from '../../protocol/rewards'
import { type Account, onFarewell } from '../accounts/account'
import { serve } from '../api'
import { db, forget, onCommit, onRollback, row, rows, run, together, upgrade } from '../database'
import { asPart } from '../rewards/names'
import { onArrival, tell } from '../socket'
import { dayOf } from '../time'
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
// Some are about what will be over by itself: in seconds, 0 for never.
upgrade('redDots', 'alter table redDots add column until integer not null default 0')
forget('delete from redDots where until > 0 and until * 1000 < ?', 1)

/** Everything this player has not looked at. */
const dotsOf = ({ uId, korvaneId }: Account): RedDotItem[] =>
  rows<{ id: number; type: number; about: string; until: number }>(
    'select id, type, about, until from redDots where uId = ? and seen = 0 and (until = 0 or until * 1000 > ?) order by id',
    uId,
    Date.now(),
  ).map(({ id, type, about, until }) => ({ id, type, user_id: korvaneId, relation_ids: about, disable_time: until }))

function show(account: Account) {
  const found = dotsOf(account)
  if (found.length) tell(account.uId, 'redDotEvent', found)
}

const toShow = new Set<Account>()
/** Several that come up at once are shown together. */
function showSoon(account: Account) {
  if (toShow.has(account)) return
  toShow.add(account)
  onRollback(() => toShow.delete(account))
  onCommit(() => {
    toShow.delete(account)
    show(account)
  })
}

/**
 * Something of a feature is new to somebody, maybe only until some moment. Their phone shows it at once, or when it is next there;
 * each thing comes up once.
 */
export function raiseDot(account: Account, feature: DotType, about: string | number, until = 0) {
  const values = [account.uId, feature, String(about), Math.floor(until / 1000)]
  const { changes } = run('insert or ignore into redDots (uId, type, about, until) values (?, ?, ?, ?)', ...values)
  if (changes) showSoon(account)
}
/** Takes away a dot: somebody has dealt with what it is about, whatever their phone says. */
export const endDot = ({ uId }: Account, feature: DotType, about: string | number) =>
  void run('update redDots set seen = 1 where uId = ? and type = ? and about = ?', uId, feature, String(about))
/** Takes away everybody's dots about something that is gone. */
export const dropDots = (feature: DotType, about: string | number) =>
  void run('delete from redDots where type = ? and about = ?', feature, String(about))
onFarewell(({ uId }) => void run('delete from redDots where uId = ?', uId))

serve(notification.getAllRedDot, (_params, { account }) => dotsOf(account))

type Bring = (account: Account, about: string) => Reward[]
const bringing = new Map<number, Bring>()
/** Lets the dots of a feature bring something when they are tapped. Who taps again, because an answer was lost, gets the same answer. */
export const bringWith = (feature: DotType, bring: Bring) => void bringing.set(feature, bring)

serve(notification.clearRedDot, ({ id }, { account }) =>
  together(() => {
    const dot = row<{ type: number; about: string }>(
      'update redDots set seen = 1 where id = ? and uId = ? returning type, about',
      Number(id) || 0,
      account.uId,
    )
    const bring = dot && bringing.get(dot.type)
    return bring ? { data: bring(account, dot.about).map(asPart) } : {}
  }),
)

onArrival((account) => {
  show(account)
  // To a newcomer everything is new: only a banner that is hung later gets a dot, until they tap it.
  const isNew = dayOf(account.createdAt) === dayOf()
  const knows = 'insert or ignore into redDots (uId, type, about, seen) values (?, ?, ?, 1)'
  together(() => {
    for (const { pic_id } of banners) {
      if (isNew) run(knows, account.uId, dots.banners, String(pic_id))
      else raiseDot(account, dots.banners, pic_id)
    }
  })
})

import type { LoginNotice } from '../../protocol/socket'
import type { Account } from '../accounts/account'
import { onVisit } from '../accounts/visits'
import { onCommit } from '../database'
import { settings } from '../settings'
import { onArrival, tell } from '../socket'
import { dayOf } from '../time'
import { hasPass } from '../events/pass'
import { featsOf, onFeat } from '../feats/feats'
import { packFor } from '../rewards/firstTopUp'
import { hasUnseen } from '../rewards/keeping'
import { mayShare } from '../rewards/sharing'
import { calendarFor } from '../rewards/checkIn'
import { isMinor } from '../safety/minors'

/** What greets a player: the calendar until it is signed, and now and then an offer, never two on one day. */

const honour = '/pages/commonly/honorCheckIn/honorCheckIn'

export function offerFor(account: Account, today = dayOf()): LoginNotice | undefined {
  const pack = packFor(account, today)
  const topUp: LoginNotice | undefined = pack && { notice_type: 2, notice_data: pack }
  // What was paid for comes first.
  if (pack?.buy_status) return topUp
  const days = today - dayOf(account.createdAt)
  // The first day is for playing, whoever has something good to hear is offered nothing beside it, and teenager mode is for peace.
  if (days < 1 || hasUnseen(account) || account.young === 1) return undefined
  const offers: Record<number, LoginNotice | false | undefined> = {
    1: settings.community ? { notice_type: 7 } : undefined,
    2: isMinor(account) ? undefined : topUp,
    4: mayShare(account) && { notice_type: 3 },
    6: hasPass(account) && { notice_type: 6, notice_data: { link_url: honour } },
  }
  return offers[days % 7] || undefined
}

/**
 * Whoever has only just come plays first: their calendar follows the second game, for the first one brings a medal and a present,
 * or the next time that they come by.
 * A phone that has been there since yesterday gets the new day's as well.
 */
const newcomers = new WeakSet<Account>()

function bringCalendar(account: Account) {
  const calendar = calendarFor(account)
  if (calendar) tell(account.uId, 'LoginNotice', [{ notice_type: 8, notice_data: calendar }])
}

/** On which day somebody last heard of an offer: whoever opens the app again is not asked again. */
const offered = new WeakMap<Account, number>()

function bringOffer(account: Account) {
  const today = dayOf()
  const offer = offerFor(account, today)
  const isPaidFor = offer?.notice_type === 2 && offer.notice_data.buy_status
  if (!offer || (offered.get(account) === today && !isPaidFor)) return
  offered.set(account, today)
  tell(account.uId, 'LoginNotice', [offer])
}

onArrival((account) => {
  bringOffer(account)
  if (newcomers.has(account) || dayOf(account.createdAt) !== dayOf()) bringCalendar(account)
  else newcomers.add(account)
})
onVisit((account, today) => dayOf(account.createdAt) === today || bringCalendar(account))
for (const feat of ['played', 'told'] as const) {
  onFeat(feat, (account) => newcomers.has(account) && featsOf(account.uId, feat) > 1 && onCommit(() => bringCalendar(account)))
}

import type { LoginNotice } from '../../protocol/socket'
import type { Account } from '../accounts/account'
import { settings } from '../settings'
import { onArrival, tell } from '../socket'
import { dayOf } from '../time'
import { hasPass } from '../events/pass'
import { packFor } from '../rewards/firstTopUp'
import { mayShare } from '../rewards/sharing'
import { calendarFor } from '../rewards/checkIn'

/** What greets a player: the calendar until it is signed, and now and then an offer, never two on one day. */

const honour = '/pages/commonly/honorCheckIn/honorCheckIn'

export function offerFor(account: Account, today = dayOf()): LoginNotice | undefined {
  const pack = packFor(account, today)
  const topUp: LoginNotice | undefined = pack && { notice_type: 2, notice_data: pack }
  // What was paid for comes first.
  if (pack?.buy_status) return topUp
  const days = today - dayOf(account.createdAt)
  // The first day is for playing.
  if (days < 1) return undefined
  const offers: Record<number, LoginNotice | false | undefined> = {
    1: settings.community ? { notice_type: 7 } : undefined,
    2: topUp,
    4: mayShare(account) && { notice_type: 3 },
    6: hasPass(account) && { notice_type: 6, notice_data: { link_url: honour } },
  }
  return offers[days % 7] || undefined
}

onArrival((account) => {
  const offer = offerFor(account)
  if (offer) tell(account.uId, 'LoginNotice', [offer])
  const calendar = calendarFor(account)
  if (calendar) tell(account.uId, 'LoginNotice', [{ notice_type: 8, notice_data: calendar }])
})

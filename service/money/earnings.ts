/*
 * Changes points into gold diamonds as a sale: sell gets the check that can refuse, and the
 * function that books the purse and raises charm.
 */
import { activity } from '../../protocol/endpoints/activity'
import { complaintAboutPoints, POINTS_A_GOLD } from '../../protocol/withdrawal'
import { changeAccount } from '../accounts/account'
import { numberIn, Refusal, serve } from '../api'
import { book } from './ledger'
import { refuseTeenagers, sell } from './purchase'

/** What gifts have earned becomes gold diamonds, two points for one, and charm on top. */
serve(activity.getExchange, ({ exchangeCount, requestId, agreedGold }, { account }) => {
  const points = numberIn(exchangeCount)
  const check = () => {
    refuseTeenagers(account)
    // Fractions and NaN are turned away before the limits are looked at.
    const complaint = Number.isInteger(points) ? complaintAboutPoints(points, account.earnings) : '请输入2的倍数'
    if (complaint) throw new Refusal(complaint)
  }
  const sale = { requestId, agreedGold, reason: 'earningsExchange', what: ['earningsExchange', points], items: [], check } as const
  return sell(account, sale, () => {
    // 10 points become 5 gold diamonds and 10 charm.
    book(account, 'earningsExchange', { earnings: -points, goldCoins: points / POINTS_A_GOLD })
    changeAccount(account, { charm: account.charm + points })
    return {}
  })
})

import { activity } from '../../protocol/endpoints/activity'
import type { AccountId } from '../../protocol/records'
import { type Account } from '../accounts/account'
import { formerPlayer, userRecord } from '../accounts/profile'
import { flag, numberIn, serve } from '../api'
import { catalogue } from '../gifts/catalogue'
import { pageAsked, rowsBefore } from '../pages'
import { minuteOf } from '../time'
import { readEach } from '../trouble'
import type { About, Reason } from './ledger'

/** What somebody has paid, given and got: the ledger, as its owner reads it. */

interface Line {
  id: number
  at: number
  reason: Reason
  goldCoins: number
  earnings: number
  about: string
  /** Whom a gift came from or went to, while they are here. */
  other: string | null
  /** What was ordered for money. */
  item: string | null
}

const SIZE = 30
/** Diamonds that came with a payment are no payment of their own. */
function linesOf(uId: AccountId, reasons: Reason[], { before, pageNum }: { before?: string; pageNum?: string }) {
  const about = "iif(json_valid(l.about), l.about, '{}')"
  const select = `select l.id, l.at, l.reason, l.goldCoins, l.earnings, l.about,
      (select nickName from accounts where korvaneId = json_extract(${about}, '$.player')) as other,
      (select item from orders where orderId = json_extract(${about}, '$.order')) as item
    from ledger l where l.uId = ? and l.reason in (${reasons.map(() => '?')}) and (l.reason <> 'recharge' or l.coins = 0)`
  const { size } = pageAsked(undefined, pageNum, SIZE)
  return rowsBefore<Line>(select, [uId, ...reasons], numberIn(before) || 0, size)
}

/** As phones know them: a payment that brought no gold diamonds shows no amount. */
const AMOUNT = 1
const NO_AMOUNT = 2

serve(activity.getChargerecord, (asked, { account }) => ({
  chargeList: readEach('Payment', linesOf(account.uId, ['recharge', 'earningsExchange'], asked), ({ id, at, reason, goldCoins, item }) => ({
    order_id: String(id),
    create_date: minuteOf(at),
    name: reason === 'recharge' ? (item ? (JSON.parse(item) as { name: string }).name : '充值') : '财富值兑换金钻',
    type: goldCoins ? AMOUNT : NO_AMOUNT,
    buff_num: goldCoins,
  })),
}))

const giftLines = (account: Account, reason: 'gift' | 'giftReceived', asked: { before?: string; pageNum?: string }) => ({
  charmList: readEach('Payment', linesOf(account.uId, [reason], asked), ({ id, at, goldCoins, earnings, about, other }) => {
    const { gift, count = 1, player, charm } = JSON.parse(about) as About
    const known = catalogue.find(({ row }) => row.picture === gift)?.gift
    const amount = reason === 'gift' ? -goldCoins : earnings
    return {
      donate_id: id,
      donate_date: minuteOf(at),
      show_user_name: other ?? (player ? formerPlayer.userBase.nickName : ''),
      gift_thumb: gift ? `/gift/${gift}.svg` : '',
      gift_name: known?.name ?? '礼物',
      gift_num: count,
      // Older lines don't say what it was worth.
      charm_num: String(charm ?? (known?.charm_num ?? 0) * count),
      wealth_status: flag(amount),
      gold_coin_num: amount,
    }
  }),
  totalPage: 1,
  user: userRecord(account, account),
})

/** What the player gave (`type` 2), or what they got: where their charm came from. */
serve(activity.getDonaterecord, (asked, { account }) => giftLines(account, asked.type === '2' ? 'gift' : 'giftReceived', asked))

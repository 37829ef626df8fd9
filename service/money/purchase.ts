import { code } from '../../protocol/replies'
import { type Account, changeAccount } from '../accounts/account'
import { numberIn, Refusal } from '../api'
import { db, forget, row, run, together, upgrade } from '../database'
import { counts } from '../monitor/counts'
import { type About, book, type Reason } from './ledger'
import { GOLD, payment, type Price, total, worth } from './prices'

/**
 * What was sold, by the id that the phone made for each purchase: asked again, the same id gets the same answer and pays nothing.
 * For a phone that makes no ids everything is a new purchase.
 */
db.exec(`create table if not exists purchases (
  uId text not null references accounts on delete cascade,
  requestId text not null,
  what text not null,
  at integer not null,
  gold integer not null default 0,
  reply text,
  primary key (uId, requestId)
)`)
// A question that waits for its answer is kept no more: whoever agrees says to what.
upgrade('purchases', 'delete from purchases where reply is null', 'alter table purchases drop column gold')

/** Nobody repeats a request after so long. */
forget('delete from purchases where at < ?', 3)

export function refuseTeenagers({ young }: Account) {
  if (young === 1) throw new Refusal('青少年模式下无法使用充值送礼功能')
}

/** One thing on the bill. */
interface Item {
  price: Price
  about: About
}

interface Sale {
  requestId: string | undefined
  /** The gold diamonds that the buyer has agreed to, as the request says. */
  agreedGold: string | undefined
  reason: Reason
  /** What exactly is bought: the same id for anything else is a mistake. */
  what: unknown
  /** Each has a line of its own in the ledger, even if it was free. */
  items: readonly Item[]
  /** Refuses what can't be had, before any money is spoken of. */
  check?(): void
}

/** How many gold diamonds pay what diamonds don't. More than the buyer has agreed to are asked for first. */
function settle(account: Account, price: Price, agreed: number): number {
  const how = payment(price, account)
  if (how === 'outright') return 0
  if (how === 'tooPoor') throw new Refusal(price.goldCoins ? '金钻不足，请先充值' : '钻石不足，请先充值', code.tooPoor)
  const gold = how.needTransGoldCoinNums
  if (gold <= agreed) return gold
  throw new Refusal('钻石不足，可用金钻支付剩余部分', code.mixedPayment, how)
}

/** Takes the price. Whoever spends gains standing; changing one money for another spends none. */
function charge(account: Account, { items, reason }: Sale, gold: number) {
  if (gold) book(account, 'exchange', { goldCoins: -gold, coins: gold * GOLD }, { purchase: reason })
  for (const { price, about } of items) book(account, reason, { coins: -(price.coins ?? 0), goldCoins: -(price.goldCoins ?? 0) }, about)
  const spent = worth(total(items.map(({ price }) => price)))
  if (spent) counts.purchases++
  if (spent && reason !== 'exchange') changeAccount(account, { wealth: account.wealth + spent })
}

/** Sells something: takes the money and delivers, both or neither. */
export function sell<Out extends object>(account: Account, sale: Sale, deliver: () => Out): Out {
  const { requestId = '', agreedGold, items } = sale
  const what = JSON.stringify(sale.what)
  if (requestId.length > 64) throw new Refusal('请求无法识别')
  const sold = row<{ what: string; reply: string }>(
    'select what, reply from purchases where uId = ? and requestId = ?',
    account.uId,
    requestId,
  )
  if (sold && sold.what !== what) throw new Refusal('请求已失效，请重试')
  if (sold) return JSON.parse(sold.reply) as Out
  const price = total(items.map((item) => item.price))
  sale.check?.()
  if (worth(price)) refuseTeenagers(account)
  const gold = settle(account, price, numberIn(agreedGold) || 0)
  return together(() => {
    charge(account, sale, gold)
    const out = deliver()
    if (requestId)
      run(
        'insert into purchases (uId, requestId, what, at, reply) values (?, ?, ?, ?, ?)',
        account.uId,
        requestId,
        what,
        Date.now(),
        JSON.stringify(out),
      )
    return out
  })
}

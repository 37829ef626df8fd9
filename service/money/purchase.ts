import { code } from '../../protocol/replies'
import { type Account, changeAccount } from '../accounts/account'
import { Refusal } from '../api'
import { db, forget, row, run, together } from '../database'
import { book, type Reason } from './ledger'
import { GOLD, payment, type Price, worth } from './prices'

/**
 * Purchases by the id that the phone made for each: once answered, the same id gets the same answer and pays nothing.
 * One that waits for consent holds the gold diamonds that were asked for.
 * A phone that makes no ids has one open purchase at a time, under an empty one. Its repeat is consent; after it was paid,
 * the same again is a new purchase.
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

/** Nobody repeats a request after so long. */
forget('delete from purchases where at < ?', 3)

export function refuseTeenagers({ young }: Account) {
  if (young === 1) throw new Refusal('青少年模式下无法使用充值送礼功能')
}

interface Sale {
  requestId: string | undefined
  reason: Reason
  /** What exactly is bought: the same id for anything else is a mistake. */
  what: unknown
  price: Price
}

interface Kept {
  what: string
  gold: number
  reply: string | null
}

/** How the price will be paid. More gold diamonds than the buyer has agreed to are asked for first. */
function settle(account: Account, { price }: Sale, agreed: number, ask: (gold: number) => void): number {
  const how = payment(price, account)
  if (how === 'outright') return 0
  if (how === 'tooPoor') throw new Refusal(price.goldCoins ? '金钻不足，请先充值' : '钻石不足，请先充值', code.tooPoor)
  const gold = how.needTransGoldCoinNums
  if (gold <= agreed) return gold
  ask(gold)
  throw new Refusal('钻石不足，可用金钻支付剩余部分', code.mixedPayment, how)
}

/** Takes the price. Whoever spends gains standing; changing one money for another spends none. */
function charge(account: Account, { price, reason }: Sale, gold: number) {
  if (gold) book(account, 'exchange', { goldCoins: -gold, coins: gold * GOLD })
  if (!worth(price)) return
  book(account, reason, { coins: -(price.coins ?? 0), goldCoins: -(price.goldCoins ?? 0) })
  if (reason !== 'exchange') changeAccount(account, { wealth: account.wealth + worth(price) })
}

/**
 * Sells something: takes the money and delivers, both or neither. Asked again with the same id it only repeats its answer
 * or, after an offer to pay the rest in gold diamonds, takes that as consent.
 */
export function sell<Out extends object>(account: Account, sale: Sale, deliver: () => Out): Out {
  const { requestId = '', price } = sale
  const what = JSON.stringify(sale.what)
  if (requestId.length > 64) throw new Refusal('请求无法识别')
  const kept = row<Kept>('select what, gold, reply from purchases where uId = ? and requestId = ?', account.uId, requestId)
  const isRepeat = kept?.what === what
  if (kept && requestId && !isRepeat) throw new Refusal('请求已失效，请重试')
  if (kept?.reply) return JSON.parse(kept.reply) as Out
  if (worth(price)) refuseTeenagers(account)
  const keep = (gold: number, reply: string | null) =>
    run('insert or replace into purchases values (?, ?, ?, ?, ?, ?)', account.uId, requestId, what, Date.now(), gold, reply)
  const gold = settle(account, sale, isRepeat ? kept.gold : 0, (asked) => keep(asked, null))
  return together(() => {
    charge(account, sale, gold)
    const out = deliver()
    if (requestId) keep(gold, JSON.stringify(out))
    else run("delete from purchases where uId = ? and requestId = ''", account.uId)
    return out
  })
}

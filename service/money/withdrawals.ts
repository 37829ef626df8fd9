/*
 * Turns earned points into requests for money, which a person then pays or refuses on the review
 * page. An account first stores its payee through `bind`; a request then takes the points off its
 * earnings at once and waits as a row of `withdrawals`. `end` moves that row to `back`, `refused`
 * or `paid`, and books the points back unless it was paid.
 */
import { activity, type Withdrawals } from '../../protocol/endpoints/activity'
import type { AccountId } from '../../protocol/records'
import { complaintAbout, complaintAboutAmount, type Payee, POINTS_A_YUAN } from '../../protocol/withdrawal'
import { type Account, accountOf, onFarewell } from '../accounts/account'
import { Limit } from '../accounts/limits'
import { flag, numberIn, Refusal, serve } from '../api'
import { db, insert, lasting, row, rows, run } from '../database'
import { addToReview, reviewForm } from '../review'
import { plain } from '../http/page'
import { isIdNumber } from '../safety/idNumber'
import { settings } from '../settings'
import { id } from '../shapes'
import { DAY, dateOf, minuteOf } from '../time'
import { isTrial } from './providers'
import { book } from './ledger'
import { refuseTeenagers, sell } from './purchase'

/** What gifts have earned is paid out by a person, to whoever has shown who they are. Of the identity card only two days are kept. */
db.exec(`create table if not exists payees (
  uId text primary key references accounts on delete cascade,
  name text not null,
  alipay text not null,
  phone text not null,
  born text not null,
  cardUntil text not null
)`)
// Name and Alipay account are copied into each request, so one that waits keeps its destination
// when the player binds another card.
db.exec(`create table if not exists withdrawals (
  id integer primary key,
  uId text not null references accounts on delete cascade,
  at integer not null,
  points integer not null,
  name text not null,
  alipay text not null,
  state text not null default 'waiting'
)`)
db.exec('create index if not exists withdrawalsOf on withdrawals (uId, id)')
db.exec("create index if not exists withdrawalsWaiting on withdrawals (id) where state = 'waiting'")

interface Kept {
  name: string
  alipay: string
  born: string
  cardUntil: string
}
type State = Withdrawals['requests'][number]['state']
interface Request {
  id: number
  uId: AccountId
  at: number
  points: number
  name: string
  alipay: string
  state: State
}

/** Whether nothing is paid out any more, because somebody once paid at the trial cashier: play money never becomes money. */
export const paysNothingOut = () => !isTrial() && Boolean(row("select 1 from orders where receipt >= 'trial-' and receipt < 'trial.'"))
/**
 * A trial keeps withdrawals open, since both halves need `!isTrial()`. Outside one they close once
 * trial money was seen, or while `reviewKey` is not set.
 */
const isClosed = () => paysNothingOut() || (!isTrial() && !settings.reviewKey)
const CLOSED = '提现暂未开通'

/** The same day so many years ago. */
const yearsAgo = (years: number) => `${Number(dateOf().slice(0, 4)) - years}${dateOf().slice(4)}`

/** Asked when the card is shown and again with every request: people grow older and cards run out. */
function checkCard({ born, cardUntil }: Pick<Kept, 'born' | 'cardUntil'>) {
  // Days are texts that sort like dates. On 2024-06-15 the bounds are 2006-06-15 and 1968-06-15:
  // whoever turns 18 that day passes, whoever turns 56 that day does not.
  if (born > yearsAgo(18) || born <= yearsAgo(56)) throw new Refusal('提现身份证年龄需在18周岁-55周岁之间')
  // The last day has to lie ahead: a card that ends today is refused already.
  if (cardUntil <= dateOf()) throw new Refusal('身份证已过有效期')
}

const tries = new Limit(10, DAY, '今日认证次数已用完，请明天再试')

function bind(account: Account, payee: Partial<Payee>) {
  refuseTeenagers(account)
  if (isClosed()) throw new Refusal(CLOSED)
  const complaint = complaintAbout(payee)
  if (complaint) throw new Refusal(complaint)
  const { realName, idCard, telphone, startDate, endDate, alipayAcount } = payee as Payee
  // Spent after `complaintAbout` and before the number is checked: a form with a complaint costs
  // no try, a wrong card number does.
  tries.spend(account.uId)
  if (!isIdNumber(idCard.toUpperCase())) throw new Refusal('身份证号有误，请核对后重新输入')
  if (startDate > dateOf()) throw new Refusal('身份证还未生效')
  // Characters 7 to 14 of the number are the birthday: 19900307 becomes 1990-03-07, the form that
  // `checkCard` compares.
  const born = idCard.slice(6, 14).replace(/(....)(..)(..)/, '$1-$2-$3')
  checkCard({ born, cardUntil: endDate })
  const values = [account.uId, realName, alipayAcount, telphone, born, endDate]
  run('insert or replace into payees (uId, name, alipay, phone, born, cardUntil) values (?, ?, ?, ?, ?, ?)', ...values)
}

const payeeOf = ({ uId }: Account) => row<Kept>('select name, alipay, born, cardUntil from payees where uId = ?', uId)

/** Enough for its owner to know it again. */
const halfHidden = (text: string) => text.slice(0, 3) + '*'.repeat(Math.max(3, text.length - 6)) + text.slice(Math.max(3, text.length - 3))

const yuan = (points: number) => points / POINTS_A_YUAN

function stateOf(account: Account): Withdrawals {
  const payee = payeeOf(account)
  const requests = rows<Request>('select id, at, points, state from withdrawals where uId = ? order by id desc limit 50', account.uId)
  return {
    wealthNum: account.earnings,
    trial: flag(isTrial()),
    ...(isClosed() && { closed: CLOSED }),
    ...(payee && { payee: { realName: payee.name, alipayAcount: halfHidden(payee.alipay), examineStatus: 1 } }),
    requests: requests.map(({ id: number, at, points, state }) => ({ id: number, money: yuan(points), date: minuteOf(at), state })),
  }
}

const fields = ['realName', 'idCard', 'telphone', 'startDate', 'endDate', 'alipayAcount'] as const
serve(activity.getWithdrawalinfo, (given, { account }) => {
  // A single given field, even an empty one, counts as an attempt to bind; a call without them
  // just reads the state.
  if (fields.some((field) => given[field] !== undefined)) bind(account, given)
  return stateOf(account)
})

serve(activity.getWithdrawal, ({ money, requestId, agreedGold }, { account }) => {
  const amount = numberIn(money)
  const payee = payeeOf(account)
  // Handed to `sell` instead of being run here. It sees the earnings and the day of the moment
  // when it is called, while `payee` was read beforehand.
  const check = () => {
    refuseTeenagers(account)
    if (isClosed()) throw new Refusal(CLOSED)
    const complaint = complaintAboutAmount(amount, account.earnings)
    if (complaint) throw new Refusal(complaint)
    if (!payee) throw new Refusal('请先绑定提现信息')
    checkCard(payee)
  }
  return sell(account, { requestId, agreedGold, reason: 'withdrawal', what: ['withdrawal', amount], items: [], check }, () => {
    const points = amount * POINTS_A_YUAN
    // `payee!` relies on `check` having refused an account without one before this callback runs.
    const { name, alipay } = payee!
    const { lastInsertRowid } = insert('withdrawals', { uId: account.uId, at: Date.now(), points, name, alipay })
    // The points leave the earnings when the request is made, not when it is paid, so the same
    // points can't back two requests.
    book(account, 'withdrawal', { earnings: -points }, { request: Number(lastInsertRowid) })
    return {}
  })
})

/** Ends a request that still waits, once, whoever is faster. What isn't paid comes back. */
const end = (request: number, state: Exclude<State, 'waiting'>, uId?: AccountId) =>
  lasting(() => {
    // Looks for a row that still waits: when a player takes back what a reviewer has just decided,
    // the second call finds none, returns `false` and books nothing.
    const found = row<Request>("select uId, points from withdrawals where id = ? and state = 'waiting'", request)
    if (!found || (uId && found.uId !== uId)) return false
    run('update withdrawals set state = ? where id = ?', state, request)
    if (state !== 'paid') book(accountOf(found.uId)!, 'withdrawalBack', { earnings: found.points }, { request })
    return true
  })

serve(activity.takeBackWithdrawal, { id }, ({ id: request }, { account }) => {
  if (!end(request, 'back', account.uId)) throw new Refusal('该申请已处理，无法撤回')
  return {}
})

onFarewell(({ uId }) => {
  // Deleting the account would delete its requests by cascade, the waiting ones too, so those have
  // to be ended first.
  if (row("select 1 from withdrawals where uId = ? and state = 'waiting'", uId)) throw new Refusal('还有提现申请正在审核，请先撤回')
})

addToReview({
  kind: 'withdrawal',
  intro: () => (isTrial() ? '试用期间的提现只是模拟，请不要打款。' : '提现请先在支付宝打款，再点“已打款”；退回时财富值会还给玩家。'),
  entries: () =>
    rows<Request>("select * from withdrawals where state = 'waiting' order by id").map(
      ({ id: request, at, points, name, alipay }) => `
  <header><b>提现 ￥${yuan(points)}</b><time>${minuteOf(at)}</time></header>
  <p>${plain(`姓名：${name}\n支付宝：${alipay}`)}</p>
  ${reviewForm({ kind: 'withdrawal', id: request }, '已打款', '退回')}`,
    ),
  // Just '1' means paid; any other value refuses and returns the points. Without a `uId`, `end`
  // accepts a request of any player.
  decide: ({ id: request, pass }) => void end(Number(request), pass === '1' ? 'paid' : 'refused'),
})

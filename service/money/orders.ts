import { randomBytes } from 'node:crypto'
import type { AccountId, Flag } from '../../protocol/records'
import { type Account, accountOf, changeAccount } from '../accounts/account'
import { Refusal } from '../api'
import { refuseMinors } from '../safety/minors'
import { db, forget, lasting, row, run, upgrade } from '../database'
import { addFeat } from '../feats/feats'
import { type Package, rechargeItems } from './items'
import { book } from './ledger'
import { refuseTeenagers } from './purchase'

/** Orders for real money. Whatever confirms one, and however often: its gold diamonds come once. */
db.exec(`create table if not exists orders (
  orderId text primary key,
  uId text not null references accounts on delete cascade,
  itemId integer not null,
  createdAt integer not null,
  paidAt integer,
  receipt text unique
)`)
// Price and goods as they were when the order was placed
upgrade(
  'orders',
  'alter table orders add column item text',
  // What it brought, in words, and whether that was its money in gold diamonds
  `alter table orders add column brought text;
   alter table orders add column returned integer not null default 0;
   create index paidOrders on orders (itemId, paidAt)`,
)

/** A package that only some players are offered, beside the recharge page. Its money brings more than gold diamonds. */
export interface Offer extends Package {
  /** Refuses whoever may not have it. */
  check?(account: Account): void
}
const offers: Offer[] = []
export const addOffer = (offer: Offer) => void offers.push(offer)

/** Hands over what an order holds, and says in words what that was; nothing when the player can't have it any more. */
type Deliver = (account: Account, order: PlacedOrder) => string[] | undefined
const deliveries = new Map<string, Deliver>()
/** Sets who delivers the packages of a kind, also those that nobody sells any more. */
export const onPaid = (kind: string, deliver: Deliver) => void deliveries.set(kind, deliver)

const itemOf = (itemId: number): Package | Offer | undefined => [...rechargeItems, ...offers].find((known) => known.itemId === itemId)

export interface PlacedOrder {
  orderId: string
  uId: AccountId
  item: Package
  at: number
  paid: boolean
}

/** Money can come long after its order: Apple hands over a purchase that was cut short when the app next starts. */
forget('delete from orders where paidAt is null and createdAt < ?', 180)

export function placeOrder(account: Account, itemId: number): PlacedOrder {
  refuseTeenagers(account)
  refuseMinors(account)
  const item = itemOf(itemId)
  if (!item) throw new Refusal('商品已下架，请刷新后重试')
  if ('check' in item) item.check?.(account)
  const orderId = randomBytes(16).toString('hex')
  const at = Date.now()
  // Money may come from outside after a power cut, and has to find what it was for.
  lasting(() =>
    run(
      'insert into orders (orderId, uId, itemId, createdAt, item) values (?, ?, ?, ?, ?)',
      orderId,
      account.uId,
      itemId,
      at,
      JSON.stringify(item),
    ),
  )
  return { orderId, uId: account.uId, item, at, paid: false }
}

interface Stored {
  uId: AccountId
  itemId: number
  createdAt: number
  paidAt: number | null
  item: string | null
}
export function findOrder(orderId: string | undefined): PlacedOrder | undefined {
  const found = row<Stored>('select uId, itemId, createdAt, paidAt, item from orders where orderId = ?', orderId ?? '')
  // Orders from before kept no more than the number of their item.
  const item = found?.item ? (JSON.parse(found.item) as Package) : found && itemOf(found.itemId)
  return found && item && { orderId: orderId!, uId: found.uId, item, at: found.createdAt, paid: found.paidAt !== null }
}

export const hasPaid = ({ uId }: Account) => Boolean(row('select 1 from orders where uId = ? and paidAt is not null', uId))

export function ownOrder({ uId }: Account, orderId: string | undefined): PlacedOrder {
  const order = findOrder(orderId)
  if (order?.uId !== uId) throw new Refusal('订单不存在或已过期')
  return order
}

/** What a paid order brought, however often it is asked. */
export function broughtBy({ orderId, item }: PlacedOrder) {
  const { brought, returned } = row<{ brought: string | null; returned: Flag }>(
    'select brought, returned from orders where orderId = ?',
    orderId,
  )!
  return { extra: brought ? (JSON.parse(brought) as string[]) : [item.name], returned }
}

/** Delivers an order. For what can't be had any more, its money comes as gold diamonds, one for each yuan. */
function deliver(account: Account, order: PlacedOrder) {
  const { orderId, item } = order
  // Orders from before name no kind; what they are for is still sold.
  const kind = item.kind ?? itemOf(item.itemId)?.kind
  const brought = kind === undefined ? [item.name] : deliveries.get(kind)!(account, order)
  const goldCoins = brought ? item.goldCoins : Math.ceil(Number(item.price))
  book(account, 'recharge', { goldCoins }, { order: orderId })
  const words = JSON.stringify(brought ?? [`${goldCoins}金钻`])
  run('update orders set brought = ?, returned = ? where orderId = ?', words, brought ? 0 : 1, orderId)
}

/** Notes that an order is paid, and delivers it once. A `receipt` pays for no other order. */
export function receivePayment(order: PlacedOrder, receipt: string) {
  const { orderId, uId, item } = order
  lasting(() => {
    if (row('select 1 from orders where receipt = ? and orderId <> ?', receipt, orderId)) throw new Refusal('该支付凭证已使用')
    const { changes } = run('update orders set paidAt = ?, receipt = ? where orderId = ? and paidAt is null', Date.now(), receipt, orderId)
    if (!changes) return
    const account = accountOf(uId)!
    const yuan = Number(item.price)
    deliver(account, order)
    // Whoever pays gains standing, a point for each yuan, and more with what the money is spent on.
    changeAccount(account, { wealth: account.wealth + yuan })
    addFeat(account, 'recharged', { yuan })
  })
}

import { type Account, fillPurse, type Purse } from '../accounts/account'
import { db, row, run, together, upgrade } from '../database'

/** Why money comes and goes. */
export type Reason =
  | 'before'
  | 'welcome'
  | 'recharge'
  | 'exchange'
  | 'gift'
  | 'giftReceived'
  | 'comment'
  | 'move'
  | 'wheel'
  | 'signIn'
  | 'prize'
  | 'share'
  | 'firstTopUp'
  | 'invitation'
  | 'task'
  | 'pass'
  | 'draw'
  | 'family'
  | 'goods'
  | 'earningsExchange'
  | 'withdrawal'
  | 'withdrawalBack'

/** What a line was for, as far as it was for something. Bills and histories tell it; it can't be found out later. */
export interface About {
  /** The payment that it came from. */
  order?: string
  /** A gift by the name of its picture, how many, and the public number of who got it or gave it. */
  gift?: string
  count?: number
  player?: number
  /** What it was worth in charm on that day. */
  charm?: number
  room?: number
  family?: number
  /** Something from the shop by the name of its picture, and for how many days; 0 is for good. */
  goods?: string
  days?: number
  /** A request for money. */
  request?: number
  /** What was done in a game. */
  move?: string
  /** What was rewarded. */
  task?: string
  /** What gold diamonds were changed for. */
  purchase?: Reason
}

/**
 * Every change of every purse, with its reason. What an account holds is the sum of its lines:
 * the two are written in one transaction, and nothing else writes either.
 */
const isNew = !row("select 1 from sqlite_master where name = 'ledger'")
db.exec(`create table if not exists ledger (
  id integer primary key,
  uId text not null references accounts on delete cascade,
  at integer not null,
  reason text not null,
  coins integer not null,
  goldCoins integer not null,
  earnings integer not null
)`)
db.exec('create index if not exists ledgerOf on ledger (uId, id)')

upgrade('ledger', "alter table ledger add column about text not null default '{}'")

const empty: Purse = { coins: 0, goldCoins: 0, earnings: 0 }

/** Purses from before there was a ledger. */
if (isNew)
  db.exec(`insert into ledger (uId, at, reason, coins, goldCoins, earnings)
  select uId, createdAt, 'before', coins, goldCoins, earnings from accounts
  where coins or goldCoins or earnings`)

/** Puts money into a purse or takes it out. More than it holds can't be taken: whoever sells something asks before. */
export function book(account: Account, reason: Reason, change: Partial<Purse>, about: About = {}) {
  const { coins, goldCoins, earnings } = { ...empty, ...change }
  const after: Purse = { coins: account.coins + coins, goldCoins: account.goldCoins + goldCoins, earnings: account.earnings + earnings }
  if (!Object.values(after).every((amount) => Number.isSafeInteger(amount) && amount >= 0)) {
    throw new Error(`${account.uId} can't pay for ${reason}: ${JSON.stringify(change)}`)
  }
  together(() => {
    const line = [account.uId, Date.now(), reason, coins, goldCoins, earnings, JSON.stringify(about)]
    run('insert into ledger (uId, at, reason, coins, goldCoins, earnings, about) values (?, ?, ?, ?, ?, ?, ?)', ...line)
    fillPurse(account, after)
  })
}

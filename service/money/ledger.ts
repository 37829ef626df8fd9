import { type Account, fillPurse, type Purse } from '../accounts/account'
import { db, together, run } from '../database'

/** Why money comes and goes. */
export type Reason =
  | 'before'
  | 'welcome'
  | 'recharge'
  | 'exchange'
  | 'gift'
  | 'giftReceived'
  | 'comment'
  | 'wheel'
  | 'signIn'
  | 'prize'
  | 'share'
  | 'firstTopUp'

/**
 * Every change of every purse, with its reason. What an account holds is the sum of its lines:
 * the two are written in one transaction, and nothing else writes either.
 */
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

const empty: Purse = { coins: 0, goldCoins: 0, earnings: 0 }

/** Purses from before there was a ledger. */
db.exec(`insert into ledger (uId, at, reason, coins, goldCoins, earnings)
  select uId, createdAt, 'before', coins, goldCoins, earnings from accounts
  where (coins or goldCoins or earnings) and not exists (select 1 from ledger where ledger.uId = accounts.uId)`)

/** Puts money into a purse or takes it out. More than it holds can't be taken: whoever sells something asks before. */
export function book(account: Account, reason: Reason, change: Partial<Purse>) {
  const { coins, goldCoins, earnings } = { ...empty, ...change }
  const after: Purse = { coins: account.coins + coins, goldCoins: account.goldCoins + goldCoins, earnings: account.earnings + earnings }
  if (!Object.values(after).every((amount) => Number.isSafeInteger(amount) && amount >= 0)) {
    throw new Error(`${account.uId} can't pay for ${reason}: ${JSON.stringify(change)}`)
  }
  together(() => {
    run('insert into ledger (uId, at, reason, coins, goldCoins, earnings) values (?, ?, ?, ?, ?, ?)', account.uId, Date.now(), reason, coins, goldCoins, earnings)
    fillPurse(account, after)
  })
}

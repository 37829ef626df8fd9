import { row, rows } from '../database'
import { attempt } from '../trouble'
import './ledger'

/** Purses that hold something else than their lines add up to: diamonds, gold diamonds and earnings. */
export const differences = (first = 0, last = Number.MAX_SAFE_INTEGER) =>
  rows<{ korvaneId: number; held: string; booked: string }>(
    `select korvaneId, coins || '/' || goldCoins || '/' || earnings as held,
      (select ifnull(sum(coins), 0) || '/' || ifnull(sum(goldCoins), 0) || '/' || ifnull(sum(earnings), 0) from ledger where uId = accounts.uId) as booked
    from accounts where korvaneId between ? and ? and held <> booked`,
    first,
    last,
  )

const AT_ONCE = 200
const PAUSE = 10

/** The public number that so many players further on begins the next few. */
const after = (first: number) =>
  row<{ next: number }>('select korvaneId as next from accounts where korvaneId >= ? order by korvaneId limit 1 offset ?', first, AT_ONCE)
    ?.next

/** Adds up a few purses at a time, so that neither the start nor anybody's call waits for all of them. */
function audit(first: number) {
  const next = after(first)
  // What is wrong with somebody's money is for people to find out: nothing is made to fit.
  for (const { korvaneId, held, booked } of differences(first, next && next - 1))
    console.error(`The purse of player ${korvaneId} holds ${held} (diamonds/gold diamonds/earnings), but the ledger adds up to ${booked}.`)
  if (next) goOn(next)
}
const goOn = (first: number) => void setTimeout(() => attempt('Adding up the ledger', () => audit(first)), PAUSE).unref()

/** Told after every start. */
goOn(0)

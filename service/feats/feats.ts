import type { AccountId } from '../../protocol/records'
import type { Account } from '../accounts/account'
import { db, row, rows, run, together, upgrade } from '../database'
import type { Giving } from '../gifts/orders'
import type { Finished } from '../history/finished'
import { dayOf } from '../time'

/**
 * What people do. It is counted by day where it happens, and told to whoever listens: medals, tasks, families and boards
 * only read it.
 */

interface Played {
  game: Finished
  seat: number
}

/** Each feat, with what is told of it beside how often. */
export interface Feats {
  /** A game that counts came to its end: for those at its table, and for whoever told it. */
  played: Played
  told: Played
  won: Played
  wonAsGood: Played
  wonStoryAsGood: Played
  wonAtFullMoon: Played
  survived: Played
  wasBest: Played
  /** Gifts for somebody else, each piece of them; the receiver hears who gave them. */
  gave: Giving
  received: Giving & { from: Account }
  /** Told others of the app or of a room. */
  shared: object
  followed: { other: AccountId }
  /** Somebody whom they brought has played enough to belong here. */
  brought: { other: AccountId }
  /** Wrote to somebody in private. */
  wrote: { other: AccountId }
  /** Paid for a move in a game. */
  bought: { move: string }
  /** Paid with real money. */
  recharged: { yuan: number }
  boughtLuckyBag: { order: string }
}
export type Feat = keyof Feats

db.exec(`create table if not exists feats (
  uId text not null references accounts on delete cascade,
  feat text not null,
  count integer not null,
  primary key (uId, feat)
)`)
// What was done before there were days stands at day 0.
upgrade(
  'feats',
  `alter table feats rename to featsBefore;
   create table feats (
     uId text not null references accounts on delete cascade,
     feat text not null,
     day integer not null,
     count integer not null,
     primary key (uId, feat, day)
   ) without rowid;
   insert into feats select uId, feat, 0, count from featsBefore;
   drop table featsBefore`,
)

type Listener<F extends Feat> = (account: Account, told: Feats[F], count: number) => void
const listeners = new Map<Feat, Listener<never>[]>()

/** Tells whenever somebody does this, robots included. */
export const onFeat = <F extends Feat>(feat: F, listener: Listener<F>) =>
  void listeners.set(feat, [...(listeners.get(feat) ?? []), listener])

/** Counts that somebody has done something, and tells whoever listens. Nobody counts what robots do. */
export function addFeat<F extends Feat>(account: Account, feat: F, told: Feats[F], count = 1) {
  together(() => {
    if (!account.robot) {
      const more = 'on conflict do update set count = count + excluded.count'
      run(`insert into feats (uId, feat, day, count) values (?, ?, ?, ?) ${more}`, account.uId, feat, dayOf(), count)
    }
    for (const listener of listeners.get(feat) ?? []) (listener as Listener<F>)(account, told, count)
  })
}

/** How often somebody did this between two days (`dayOf`), both of them included. Without days: ever. */
export const featsOf = (uId: AccountId, feat: Feat, from = 0, to = dayOf()) =>
  row<{ count: number }>(
    'select ifnull(sum(count), 0) as count from feats where uId = ? and feat = ? and day between ? and ?',
    uId,
    feat,
    from,
    to,
  )!.count

/** Everything that somebody ever did, and how often. */
export const allFeatsOf = (uId: AccountId) =>
  new Map(
    rows<{ feat: Feat; count: number }>('select feat, sum(count) as count from feats where uId = ? group by feat', uId).map(
      ({ feat, count }) => [feat, count],
    ),
  )

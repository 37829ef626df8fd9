/*
 * Takes a comment for a room, counts it per account and game, and lets `sell` charge for it once
 * the free ones are used up. The count is read before the sale to set the price. It is raised
 * inside the sale's callback, where the comment is also posted with the sender's seat and round.
 */
import { type FreeComments, game } from '../../protocol/endpoints/game'
import { lineTypes } from '../../protocol/lines'
import { code } from '../../protocol/replies'
import { lineOf } from '../accounts/words'
import { Refusal, serve } from '../api'
import { db, forget, row, run } from '../database'
import { sell } from '../money/purchase'
import { presentIn } from '../rooms/room'
import { post } from '../rooms/feed'
import { takeWord } from '../rooms/record'

/** Comments that fly across the room: ten are free in each game, then each costs diamonds. */
const FREE = 10
const PRICE = 20

db.exec(`create table if not exists comments (
  uId text not null references accounts on delete cascade,
  gId integer not null,
  at integer not null,
  count integer not null,
  primary key (uId, gId)
)`)
forget('delete from comments where at < ?', 1)

/** Nobody pays who was promised a free one, on a phone that knows nothing of what another has sent. */
function refuseBrokenPromise() {
  throw new Refusal(`本局免费次数已用完，付费弹幕${PRICE}蓝钻/条`, code.failed, { freeLeft: 0 } satisfies FreeComments)
}

serve(game.sendDanMu, ({ gId, content = '', requestId, agreedGold, free }, { account }) => {
  const { room, person } = presentIn(gId, account)
  takeWord(room, person)
  const text = lineOf(content)
  // The count belongs to the game of the room's present round, so a new game starts again from
  // none.
  const game = room.round.gId
  const said = row<{ count: number }>('select count from comments where uId = ? and gId = ?', account.uId, game)?.count ?? 0
  // With 9 sent before, the tenth is still free; with 10, the next costs 20.
  const isFree = said < FREE
  const items = isFree ? [] : [{ price: { coins: PRICE }, about: { room: room.zId } }]
  // This refuses only a phone that sent `free` as '1'. Others go on to the price.
  const check = () => void (free === '1' && !isFree && refuseBrokenPromise())
  return sell(account, { requestId, agreedGold, reason: 'comment', what: ['comment', game, text], items, check }, () => {
    // On conflict only the count changes, so `at` stays the time of the first comment.
    run('insert into comments values (?, ?, ?, 1) on conflict do update set count = count + 1', account.uId, game, Date.now())
    const where = { gId: game, publicSeqId: person.seat, mRound: room.round.state.round }
    post(room, { mType: lineTypes.comment, from: account.uId, content: text, more: { danName: account.nickName }, said: where })
    // `said` doesn't include this comment: 3 before it leave 6.
    return { freeLeft: Math.max(0, FREE - said - 1) }
  })
})

import { game } from '../../protocol/endpoints/game'
import { lineTypes } from '../../protocol/lines'
import { lineOf } from '../accounts/words'
import { serve } from '../api'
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

serve(game.sendDanMu, ({ gId, content = '', requestId, agreedGold }, { account }) => {
  const { room, person } = presentIn(gId, account)
  takeWord(room, person)
  const text = lineOf(content)
  const game = room.round.gId
  const said = row<{ count: number }>('select count from comments where uId = ? and gId = ?', account.uId, game)?.count ?? 0
  const items = said < FREE ? [] : [{ price: { coins: PRICE }, about: { room: room.zId } }]
  return sell(account, { requestId, agreedGold, reason: 'comment', what: ['comment', game, text], items }, () => {
    run('insert into comments values (?, ?, ?, 1) on conflict do update set count = count + 1', account.uId, game, Date.now())
    const where = { gId: game, publicSeqId: person.seat, mRound: room.round.phase.round }
    post(room, { mType: lineTypes.comment, from: account.uId, content: text, more: { danName: account.nickName }, said: where })
    return {}
  })
})

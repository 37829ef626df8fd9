/*
 * Sells tickets for the wheel and draws their prizes into the player's bag. Luck is read from its
 * table, carried from ticket to ticket, and written back once. The draw runs inside the sale's
 * callback, after which the best prize joins the list of last winners and the reply shows the new
 * luck.
 */
import { game, type Prize, type Wheel } from '../../protocol/endpoints/game'
import { TICKET, wheelPrizes } from '../../protocol/wheel'
import type { Account } from '../accounts/account'
import { Refusal, serve } from '../api'
import { chance } from '../chance'
import { db, row, rows, run } from '../database'
import { putInBag } from '../goods/bag'
import { sell } from '../money/purchase'
import { gainPoint, type Luck, noLuck, prizeFor } from './luck'

db.exec(`create table if not exists luck (
  uId text primary key references accounts on delete cascade,
  points integer not null,
  burstUntil integer not null,
  favoured integer not null
)`)
db.exec(`create table if not exists wins (
  id integer primary key,
  uId text not null references accounts on delete cascade,
  prize text not null
)`)

/**
 * A player without a row has never drawn and starts with `noLuck`.
 */
const luckOf = ({ uId }: Account) => row<Luck>('select points, burstUntil, favoured from luck where uId = ?', uId) ?? noLuck

/**
 * Seconds are rounded up, so a burst with 200 ms left still shows 1, and one that has passed shows
 * 0.
 */
const shown = ({ points, burstUntil }: Luck): Wheel => ({
  rampageEndSec: Math.max(0, Math.ceil((burstUntil - Date.now()) / 1000)),
  curRampagePoint: points,
})

/** The last winners, newest first. */
const WINNERS = 20
/**
 * The name comes from the account when the list is read, while the prize text was fixed when it
 * was won.
 */
const winners = () =>
  rows<{ up: string; down: string }>(
    'select nickName as up, prize as down from wins join accounts using (uId) order by id desc limit ?',
    WINNERS,
  )

function remember({ uId }: Account, { id, count }: Prize) {
  const { name } = wheelPrizes.find((prize) => prize.id === id)!
  run('insert into wins (uId, prize) values (?, ?)', uId, `抽中${name}×${count}`)
  // Ids grow with each win, so with a newest id of 57 all up to 37 go and at most 20 rows stay.
  run('delete from wins where id <= (select max(id) from wins) - ?', WINNERS)
}

/** Draws a prize for each ticket. The best stands first. */
function draw(account: Account, tickets: number): Prize[] {
  const counts = new Map<number, number>()
  const now = Date.now()
  let luck = luckOf(account)
  for (let ticket = 0; ticket < tickets; ticket++) {
    // The point comes before the prize, so the ticket that starts a burst already draws with its
    // better chance. Every ticket shares one `now`, so a burst can't run out midway through a
    // draw.
    luck = gainPoint(luck, now, chance())
    const { id } = prizeFor(luck, now, chance())
    counts.set(id, (counts.get(id) ?? 0) + 1)
  }
  run('insert or replace into luck values (?, ?, ?, ?)', account.uId, luck.points, luck.burstUntil, luck.favoured)
  // Equal prizes are put together here, in the order of `wheelPrizes`, whatever order they were
  // drawn in.
  return wheelPrizes.flatMap(({ id, gift }) => {
    const count = counts.get(id)
    if (!count) return []
    putInBag(account, gift, count)
    return [{ id, thumb: `/gift/${gift}.svg`, count }]
  })
}

serve(game.getTurntable, (_given, { account }) => ({ ...shown(luckOf(account)), winList: winners() }))

serve(game.lottery, ({ raffle_nums, requestId, agreedGold }, { account }) => {
  const tickets = Number(raffle_nums)
  // Text that isn't a number becomes NaN, which is refused here too.
  if (![1, 10, 100].includes(tickets)) throw new Refusal('请选择抽奖次数')
  const items = [{ price: { coins: tickets * TICKET }, about: { count: tickets } }]
  return sell(account, { requestId, agreedGold, reason: 'wheel', what: ['wheel', tickets], items }, () => {
    const raffleList = draw(account, tickets)
    // At least one ticket was drawn, so the list has a first entry. Only that prize is remembered,
    // even after 100 tickets.
    remember(account, raffleList[0]!)
    return { ...shown(luckOf(account)), raffleList }
  })
})

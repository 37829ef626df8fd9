/*
 * Plays a game of five up to the speeches and checks what more speaking time costs. The first
 * speaker holds cards and pays with one of them; the next holds none and pays diamonds. Both are
 * given 300 diamonds, so the balance tells which way was taken.
 */
import { afterAll, expect, it } from 'vitest'
import { game } from '../../protocol/endpoints/game'
import { phase } from '../../protocol/games/korvane'
import { book } from '../money/ledger'
import type { Korvane } from '../games/korvane/state'
import { speaker } from '../games/korvane/speeches'
import { join } from '../rooms/coming'
import { create } from '../rooms/finding'
import { beat } from '../rooms/loop'
import { Player, server } from '../../tests/unit/table'
import { countOf, putInBag } from './bag'

afterAll(() => server.close())

it('takes a card for more time from whoever holds one, and diamonds from everybody else', async () => {
  // Players are made before there is a room, and the room needs a player's account, so the number
  // is filled in afterwards.
  const table = { gId: 0 }
  const players = Array.from({ length: 5 }, () => new Player(table))
  const room = create(players[0]!.account, '0_1')
  table.gId = room.round.gId
  for (const { account } of players.slice(1)) join(room, account)
  for (const player of players) await player.act('ready')
  await players[0]!.act('dravelstart')
  const state = () => room.round.state as Korvane
  while (state().status !== phase.speeches) beat(state().until)

  // Looked up at each call: after `vover` this is the next player.
  const speaks = () => players[speaker(state())!]!
  const addTime = (requestId: string) => speaks().call(game.useAddTime, { gId: table.gId, requestId })
  const first = speaks().account
  putInBag(first, 'card-time', 2)
  book(first, 'welcome', { coins: 300 })
  const { until } = state()
  // The same request twice takes one of the two cards, and both answers say so.
  for (let tap = 0; tap < 2; tap++) expect(await addTime('one')).toMatchObject({ code: 200, cardsLeft: 1 })
  expect([countOf(first, 'card-time'), first.coins, state().until > until]).toEqual([1, 300, true])
  // Once in each speech: nothing is taken for what is refused.
  expect((await addTime('two')).says).toContain('已经加过时')
  expect(countOf(first, 'card-time')).toBe(1)

  await speaks().ask(game.submitAction, { actionType: 'vover' })
  const next = speaks().account
  book(next, 'welcome', { coins: 300 })
  expect((await addTime('three')).cardsLeft).toBeUndefined()
  // 300 less the 200 that stand in for a card.
  expect(next.coins).toBe(100)
})

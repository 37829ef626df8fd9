/*
 * Checks that keepGame writes one row for a game and one for each of its players, and that a game
 * lasts as long as one of them has an account. The first test ends a real game at a table and
 * reads what was stored; the second stores made-up games and then removes their players one by
 * one.
 */
import { afterAll, expect, it } from 'vitest'
import { game } from '../../protocol/endpoints/game'
import { createAccount, forgetAccount } from '../accounts/account'
import { row, rows } from '../database'
import { deal, server, sitDown } from '../games/dravel/table'
import { keepGame } from './history'

afterAll(() => server.close())

/**
 * The length isn't stored but worked out from the two times: 61,000 - 1000 gives 60,000.
 */
const playsOf = (uId: string) =>
  rows<object>(
    'select gId, kind, role, side, won, place, points, endedAt - startedAt as length from plays join games using (gId) where uId = ?',
    uId,
  )
/**
 * Looks at the made-up games alone, so the one played at the table doesn't change the count.
 */
const count = () => row<{ count: number }>('select count(*) as count from games where gId in (7, 8)')!.count

it('keeps what a game was for everybody who played it, its length and its story', async () => {
  const table = await sitDown(5)
  const { gId, teller, players, watcher } = table
  await deal(table, [10, 11, 12, 3, 1])
  await teller.ask(game.dravelOver, { type: 3 })
  // One row for each player in the order of the seats; a missing or doubled row would fail by
  // length.
  expect(players.map(({ account }) => playsOf(account.uId)).flat()).toMatchObject([
    { gId, kind: '2_1', role: 10, side: 'good', won: null },
    { role: 11, side: 'good' },
    { role: 12, side: 'good' },
    { role: 3, side: 'evil' },
    { role: 1, side: 'evil' },
  ])
  expect(playsOf(teller.account.uId)).toMatchObject([{ role: 0, side: null, won: null, length: expect.any(Number) }])
  expect(playsOf(watcher.account.uId)).toEqual([])
  const { story, began } = row<{ story: string; began: number }>('select story, startedAt as began from games where gId = ?', gId)!
  expect(JSON.parse(story)).toContainEqual({ round: expect.any(Number), lines: ['游戏提前结束'] })
  expect(Math.abs(began - Date.now())).toBeLessThan(60_000)
})

it('keeps a game without sides too, as long as one of its players is here', () => {
  const [first, second] = [createAccount({}), createAccount({})]
  const players = [first, second].map(({ uId }, seat) => ({ uId, seat, role: 0, won: !seat, place: seat + 1, points: 30 - seat }))
  const played = { kind: '3_1', startedAt: 1000, endedAt: 61_000, result: 0, story: [] }
  keepGame({ ...played, gId: 7, players })
  // Without players nothing is written, so the count below starts at 1, not 2.
  keepGame({ ...played, gId: 8, players: [] })
  expect([first, second].map(({ uId }) => playsOf(uId))).toMatchObject([
    [{ gId: 7, won: 1, place: 1, points: 30, length: 60_000 }],
    [{ won: 0, place: 2, points: 29 }],
  ])
  const counts = [count()]
  // The first farewell leaves the game to the second player, and the second takes it along: 1, 1,
  // 0.
  for (const account of [first, second]) {
    forgetAccount(account)
    counts.push(count())
  }
  expect(counts).toEqual([1, 1, 0])
})

/*
 * Deletes accounts and looks for what is left of them, in the database and in memory. One test
 * searches every column of every table for the deleted id; the other deletes somebody in the
 * middle of a game, which has to fail and change nothing.
 */
import { afterAll, expect, it } from 'vitest'
import { chat } from '../../protocol/endpoints/chat'
import { game } from '../../protocol/endpoints/game'
import { db, rows, run } from '../database'
import { Player, server, sitDown } from '../../tests/unit/table'
import { raiseDot } from '../home/dots'
import { createPlayer } from './newPlayer'
import { accountOf, createAccount, forgetAccount } from './account'
import { followersOf } from './follows'

afterAll(() => server.close())

/** Every place of the database where this text stands. */
const tracesOf = (text: string) =>
  rows<{ name: string }>("select name from sqlite_master where type = 'table'").flatMap(({ name: table }) =>
    rows<{ name: string }>(`pragma table_info(${table})`).flatMap(({ name }) =>
      db.prepare(`select 1 from ${table} where instr(${name}, ?) > 0`).get(text) ? `${table}.${name}` : [],
    ),
  )

it('takes along what belongs to a deleted account, and gives its number to nobody else', async () => {
  const [leaving, friend] = [new Player({ gId: 0 }), new Player({ gId: 0 })]
  const { uId, korvaneId } = leaving.account
  // Made after the two players. If numbers followed the highest one among the accounts, deleting
  // this account would free its number again.
  const newest = createPlayer({ registered: 1 })
  // Both ways, so that the leaving player stands on either side of a follow and a chat.
  for (const [one, other] of [
    [leaving, friend],
    [friend, leaving],
  ] as const) {
    await one.call(game.flaction, { yUId: other.account.korvaneId, actionType: 'add' } as never)
    await one.read(chat.createChat, { receiver_id: other.account.korvaneId })
  }
  raiseDot(leaving.account, 7, 99)
  run("insert into uploads (key, uId, at, shown) values ('1_a.jpg', ?, 1, 1)", uId)
  run("insert into opinions values (?, 1, 'like', 1)", uId)
  await leaving.call(game.quickGame, { actionType: 'createdravel', source: 1, zType: 2, gameType: 1 })
  // Without traces beforehand, finding none afterwards would prove nothing.
  expect(tracesOf(uId).length).toBeGreaterThan(7)

  // A new table that holds account ids must empty itself through `onFarewell` or a cascading
  // reference, or the search below finds it.
  forgetAccount(leaving.account)
  forgetAccount(newest)
  // Its pictures go with the next round.
  expect(tracesOf(uId)).toEqual(['uploads.uId'])
  expect([accountOf(uId), followersOf(friend.account.uId).size, (await friend.read(chat.serveGetTalkList)).length]).toEqual([
    undefined,
    0,
    0,
  ])
  expect(createAccount({}).korvaneId).toBeGreaterThan(Math.max(newest.korvaneId, korvaneId))
})

it('keeps the account of whoever plays until the game is over', async () => {
  const { players } = await sitDown(5)
  const { account } = players[0]!
  // The refusal comes before the row is deleted, and memory lets go only on commit, so the very
  // same object is still held.
  expect(() => forgetAccount(account)).toThrow('游戏中')
  expect(accountOf(account.uId)).toBe(account)
  expect(await players[0]!.ask(game.submitAction, { actionType: 'nothing' })).not.toContain('登录')
})

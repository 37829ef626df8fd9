/*
 * Checks that looking up strangers by public number is limited across all the ways of doing it
 * together, and that people already met stay reachable.
 */
import { expect, it } from 'vitest'
import { chat } from '../../protocol/endpoints/chat'
import { user } from '../../protocol/endpoints/user'
import { createServer } from '../http/server'
import '../operations'
import { Visitor } from '../../tests/unit/visitor'
import { createPlayer } from './newPlayer'

it('lists nobody by their public numbers, whichever way is tried, and shows who was met again', async () => {
  const server = await createServer({ live: false })
  const phone = new Visitor(server).signIn(createPlayer({ registered: 1 }).uId)
  const others = Array.from({ length: 33 }, () => createPlayer({ registered: 1 }).korvaneId)
  const ways = [
    (korvaneId: number) => phone.call(user.getUserInfo, { yUId: korvaneId }),
    (korvaneId: number) => phone.call(user.searchUser, { korvaneId }),
    (korvaneId: number) => phone.call(chat.createChat, { receiver_id: korvaneId }),
  ]
  const codes: number[] = []
  for (const [at, number] of others.entries()) codes.push((await ways[at % 3]!(number)).code)
  // All three ways draw on one allowance of 30 a minute: players 0 to 29 are answered, 30 to 32
  // refused.
  expect(codes.map((code) => code === 200)).toEqual(others.map((_, at) => at < 30))
  // The first player was met within this minute, so each way still answers although the allowance
  // is used up.
  for (const way of ways) expect(await way(others[0]!)).toMatchObject({ code: 200 })
  expect((await ways[0]!(others[32]!)).says).toContain('太频繁')
  await server.close()
})

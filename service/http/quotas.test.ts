/*
 * Fills the limits on calls and on their length, and checks who is stopped and who is not. Players
 * are counted by session, strangers by address, and a server of its own keeps these counts going
 * from test to test, which is why the tests use different addresses.
 */
import { afterAll, expect, it } from 'vitest'
import { game } from '../../protocol/endpoints/game'
import { user } from '../../protocol/endpoints/user'
import { createAccount } from '../accounts/account'
import '../operations'
import { settings } from '../settings'
import { Visitor } from '../../tests/unit/visitor'
import { createServer } from './server'
import { textsInForm } from './texts'

const server = await createServer({ live: false })
afterAll(() => server.close())

const ask = (visitor: Visitor) => visitor.call(game.checkStartGame, { deviceId: 'x' })

it('stops a player who asks without end, and nobody else at the same address', async () => {
  const [eager, calm] = [0, 1].map(() => new Visitor(server).signIn(createAccount({ registered: 1 }).uId)) as [Visitor, Visitor]
  for (let count = 0; count < settings.calls; count++) await ask(eager)
  expect((await ask(eager)).says).toContain('太频繁')
  expect(await ask(calm)).toMatchObject({ code: 200 })
  expect(await new Visitor(server).call(user.getVcount, {})).toMatchObject({ code: 200 })
})

async function post(payload: string, remoteAddress = '10.3.3.3', cookie = '') {
  const headers = { 'content-type': 'application/x-www-form-urlencoded', cookie }
  return (await server.inject({ method: 'POST', url: '/sys/vcount', remoteAddress, headers, payload })).statusCode
}

it('counts a long call for more, and reads no more fields than a phone sends', async () => {
  const long = 'x'.repeat(190_000)
  // Each call costs 1 on arrival and 190 for its length. 94 of them make 17,954; the next would
  // make 18,145, past 60 times a `settings.calls` of 300.
  for (let count = 0; count < 94; count++) expect(await post(long)).toBe(200)
  // The short call still fits: what was refused for its length isn't added.
  expect([await post(long), await post('x'), await post(long, '10.4.4.4')]).toEqual([429, 200, 200])
  expect(Object.keys(textsInForm(Array.from({ length: 30_000 }, (_, name) => name).join('&')))).toHaveLength(100)
})

it('shuts out nobody behind an address for what one of its players sends', async () => {
  const [greedy, other] = [0, 1].map(() => new Visitor(server).signIn(createAccount({ registered: 1 }).uId)) as [Visitor, Visitor]
  const from = (phone: Visitor, length: number) => post('x'.repeat(length), '10.5.5.5', phone.cookie)
  let taken = 0
  while ((await from(greedy, 190_000)) === 200) taken++
  // The player's own limit is ten times `settings.calls`: 15 calls cost 2865, a sixteenth would
  // reach 3056.
  expect(taken).toBe(15)
  expect([await from(greedy, 190_000), await from(other, 190_000), await post('x', '10.5.5.5')]).toEqual([429, 200, 200])
})

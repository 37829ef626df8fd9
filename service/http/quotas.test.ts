import { afterAll, expect, it } from 'vitest'
import { game } from '../../protocol/endpoints/game'
import { user } from '../../protocol/endpoints/user'
import { createAccount } from '../accounts/account'
import '../operations'
import { settings } from '../settings'
import { Visitor } from '../visitor'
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

async function post(payload: string, remoteAddress = '10.3.3.3') {
  const headers = { 'content-type': 'application/x-www-form-urlencoded' }
  return (await server.inject({ method: 'POST', url: '/sys/vcount', remoteAddress, headers, payload })).statusCode
}

it('counts a long call for more, and reads no more fields than a phone sends', async () => {
  const long = 'x'.repeat(190_000)
  for (let count = 0; count < 94; count++) expect(await post(long)).toBe(200)
  expect([await post(long), await post('x'), await post(long, '10.4.4.4')]).toEqual([429, 200, 200])
  expect(Object.keys(textsInForm(Array.from({ length: 30_000 }, (_, name) => name).join('&')))).toHaveLength(100)
})

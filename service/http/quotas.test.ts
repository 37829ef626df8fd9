import { afterAll, expect, it } from 'vitest'
import { game } from '../../protocol/endpoints/game'
import { user } from '../../protocol/endpoints/user'
import { createAccount } from '../accounts/account'
import '../operations'
import { settings } from '../settings'
import { Visitor } from '../visitor'
import { createServer } from './server'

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

/*
 * Checks which pages may use a player's session: calls from a named address are answered and
 * readable, those of a neighbouring subdomain neither. Sockets are judged by origin and host
 * alone.
 */
import { afterAll, expect, it } from 'vitest'
import { game } from '../../protocol/endpoints/game'
import { settings } from '../settings'
import { createAccount } from '../accounts/account'
import '../operations'
import { Visitor } from '../../tests/unit/visitor'
import { createServer } from './server'
import { isSocketFromApp } from './origins'

const ALLOWED = 'https://app.quelmora.example'
// Must be set before the server is created: with an empty list, `allowOrigins` adds no hook at
// all.
settings.origins = [ALLOWED]
const server = await createServer({ live: false })
afterAll(() => server.close())

it('answers an app at a named address, session included, and no other page', async () => {
  const { cookie, uId } = new Visitor(server).signIn(createAccount({ registered: 1 }).uId)
  const url = `/${game.checkStartGame.path}?deviceId=x&uId=${uId}`
  const ask = async (origin: string) => {
    const { headers, json } = await server.inject({
      url,
      headers: { cookie, origin, 'sec-fetch-site': 'same-site', 'sec-fetch-mode': 'cors' },
    })
    return [
      headers['access-control-allow-origin'],
      headers['access-control-allow-credentials'],
      json<{ error: { errno: number } }>().error.errno,
    ]
  }
  expect(await ask(ALLOWED)).toEqual([ALLOWED, 'true', 200])
  // Both pages send `same-site`, so only the list tells them apart. This one gets a refusal, and
  // no header that would let it read even that.
  expect(await ask('https://evil.quelmora.example')).toEqual([undefined, undefined, 500])

  const before = await server.inject({
    method: 'OPTIONS',
    url: '/uploads/grant',
    headers: { origin: ALLOWED, 'access-control-request-method': 'POST' },
  })
  // The hook answers the browser's question beforehand by itself, without a session.
  expect([before.statusCode, before.headers['access-control-allow-headers']]).toEqual([204, 'content-type'])
})

// The port belongs to the host, so the same name without 8443 is a stranger. `null` is no address
// that could be parsed.
it.each([
  [undefined, true],
  [ALLOWED, true],
  ['https://play.example:8443', true],
  ['https://play.example', false],
  ['null', false],
])('a socket from a page at %s is taken: %s', (origin, taken) => expect(isSocketFromApp({ origin, host: 'play.example:8443' })).toBe(taken))

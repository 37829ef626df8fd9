/*
 * Sends calls through the whole server without a network, and pins down what the dispatcher lets
 * through. A call must fit the method of its operation, name the same `uId` as its session, and
 * come from a page of the app.
 */
import { afterAll, expect, it } from 'vitest'
import { createPlayer } from '../accounts/newPlayer'
import { server, sitDown } from '../../tests/unit/table'
import { Visitor } from '../../tests/unit/visitor'

afterAll(() => server.close())

it('reads a profile by either way of asking, and takes nothing from an address that belongs into a body', async () => {
  const { players } = await sitDown(5)
  const ask = async (method: 'GET' | 'POST', path: string, fields: Record<string, string>) => {
    const text = String(new URLSearchParams({ uId: players[0]!.account.uId, ...fields }))
    const headers = { cookie: players[0]!.cookie, 'content-type': 'application/x-www-form-urlencoded' }
    const response = await server.inject({
      method,
      url: method === 'GET' ? `${path}?${text}` : path,
      headers,
      payload: method === 'POST' ? text : undefined,
    })
    return response.json<{ error: { errno: number }; userList?: { userNum: number } }>()
  }
  const profile = { actionType: 'profile', yUId: players[0]!.account.uId }
  for (const method of ['GET', 'POST'] as const)
    expect(await ask(method, '/u/userlistaction', profile)).toMatchObject({ userList: { userNum: 1 } })
  // Login takes a posted body only. Asked by address, no operation is picked, and the dispatcher
  // refuses before anything could read the password.
  expect(await ask('GET', '/sys/login', { type: '7', mail: 'a@b.c', password: 'x' })).toMatchObject({
    error: { errno: 500, usermsg: '暂不支持该操作' },
  })
  expect(await ask('GET', '/sys/logout', {})).toMatchObject({ error: { errno: 500 } })
})

it('spends nothing for a picture on somebody else’s page, where the browser does not tell whose it is', async () => {
  const account = createPlayer({ registered: 1 })
  const { cookie } = new Visitor(server).signIn(account.uId)
  const spend = (whose: string) => server.inject({ url: `/pay/Newtrans?itemId=102&timestamp=1${whose}`, headers: { cookie } })
  // The cookie alone is not enough: without a `uId` that repeats the session's, the call counts as
  // signed out, and the ten gold coins stay untouched.
  expect((await spend('')).json()).toMatchObject({ error: { errno: 401 } })
  expect(account.goldCoins).toBe(10)
  expect((await spend(`&uId=${account.uId}`)).json()).toMatchObject({ error: { errno: 200 } })
  expect(account.goldCoins).toBe(0)
})

it('lets no page of another site, port or subdomain sign anybody out, and no link', async () => {
  const { players } = await sitDown(5)
  // Returns the cookie header instead of the errno, since a sign-out shows in the session being
  // emptied there.
  const ask = async (site: string, mode = 'cors') =>
    (
      await server.inject({
        method: 'POST',
        url: '/sys/logout',
        headers: { cookie: players[0]!.cookie, 'sec-fetch-site': site, 'sec-fetch-mode': mode },
      })
    ).headers['set-cookie']
  for (const site of ['cross-site', 'same-site']) expect(await ask(site)).toBeUndefined()
  // `none` alone would pass, as nothing but the user stands behind it. Here `navigate` decides: a
  // followed link is refused even so.
  expect(await ask('none', 'navigate')).toBeUndefined()
  expect(await ask('same-origin')).toContain('session=;')
})

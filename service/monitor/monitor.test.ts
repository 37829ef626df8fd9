/*
 * Checks the health and metrics routes through a whole server, without a network. Time and the
 * database's willingness to write are switched by hand, and both are put back within the test that
 * changed them.
 */
import { afterAll, expect, it, vi } from 'vitest'
import { user } from '../../protocol/endpoints/user'
import { createAccount } from '../accounts/account'
import { db } from '../database'
import { createServer } from '../http/server'
import '../operations'
import { settings } from '../settings'
import { Visitor } from '../../tests/unit/visitor'

// Has to come before `createServer`, for the metrics route is mounted only if a key is set by
// then.
settings.monitorKey = 'secret'
const server = await createServer({ live: false })
afterAll(() => server.close())

const ask = async () => (await server.inject('/health')).statusCode
const read = (authorization = '') => server.inject({ url: '/metrics', headers: { authorization } })
const refusals = async () => Number(/^quelmora_refusals_total (\d+)$/m.exec((await read('Bearer secret')).body)?.[1])

it('is well as long as it can save what players do', async () => {
  // The clock moves by 2000 ms between questions, as `isWell` repeats its last answer for a
  // second.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(1e12)
  expect(await ask()).toBe(200)
  db.exec('pragma query_only = on')
  vi.spyOn(console, 'error').mockImplementation(() => {})
  clock.mockReturnValue(1e12 + 2000)
  expect(await ask()).toBe(503)
  db.exec('pragma query_only = off')
  clock.mockReturnValue(1e12 + 4000)
  expect(await ask()).toBe(200)
  clock.mockRestore()
})

it('tells its figures to whoever has the key', async () => {
  for (const key of ['', 'Bearer ', 'Bearer wrong']) expect(await read(key)).toMatchObject({ statusCode: 401, body: '' })
  // The counter belongs to the whole process, so the test compares before and after instead of
  // expecting 1.
  const before = await refusals()
  await new Visitor(server).signIn(createAccount({}).uId).call(user.updateSex, { sex: 0 })
  expect(await refusals()).toBe(before + 1)
})

it('has no figures for anybody where no key was set', async () => {
  // 'Bearer undefined' is what a missing key would turn into within the expected header, so 404
  // shows that no route exists.
  settings.monitorKey = undefined
  const without = await createServer({ live: false })
  expect((await without.inject({ url: '/metrics', headers: { authorization: 'Bearer undefined' } })).statusCode).toBe(404)
})
